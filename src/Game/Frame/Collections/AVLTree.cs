/*
 * Holds distinct whole numbers in a binary tree, with smaller ones to the left of a node and
 * greater ones to the right. Add and Delete walk down from the root and rebuild the links on the
 * way back, where Balance turns each node whose sides differ by more than one level. Each step
 * returns the node that now stands on top, and the caller must store it, up to _root. The searches
 * rely on this order and change nothing.
 */
namespace Pelmora.Frame.Collections;

/// <summary>A set of whole numbers that finds the next one quickly. It keeps itself balanced.</summary>
public sealed class AVLTree
{
    private Node? _root;

    public void Add(int data) => _root = Insert(_root, data);
    public void Delete(int target) => _root = Delete(_root, target);

    public void Find(int key) => Log.Message(FindNode(key, _root) != null ? $"{key} was found!" : "Nothing found!");

    public static Node? FindNode(int target, Node? current)
    {
        while (current != null && current.Data != target)
            current = target < current.Data ? current.Left : current.Right;
        // This is the node of the tree itself, not a copy, so a later Delete may put another
        // number into it.
        return current;
    }

    /// <summary>The nearest number from the target up; -1 when there is none.</summary>
    public int FindGreaterThanOrEqualTo(int target) => FindNearestGreaterThanNode(target, _root)?.Data ?? -1;

    /// <param name="lastGreater">the answer when nothing below the node is as great as the target</param>
    public static Node? FindNearestGreaterThanNode(int target, Node? current, Node? lastGreater = null)
    {
        // With 10 on top of 5 and 20, a search for 7 notes 10, goes left to 5, then right to
        // nothing, and answers 10. Each later hit is smaller than the one before, so the last one
        // noted is the nearest.
        for (; current != null; current = target <= current.Data ? current.Left : current.Right)
        {
            if (current.Data >= target)
                lastGreater = current;
        }

        return lastGreater;
    }

    /// <summary>All numbers between the two, which count as well, in ascending order.</summary>
    public List<int> FindRangeInclusive(int from, int to)
    {
        var found = new List<int>();
        Collect(_root);
        return found;

        void Collect(Node? node)
        {
            if (node == null)
                return;
            // A side is entered only if it can hold numbers in the range: at a node equal to from,
            // everything to the left is too small. Left, node, right gives the ascending order;
            // from above to gives an empty list.
            if (from < node.Data)
                Collect(node.Left);
            if (from <= node.Data && node.Data <= to)
                found.Add(node.Data);
            if (node.Data < to)
                Collect(node.Right);
        }
    }

    public void DisplayTree()
    {
        if (_root == null)
            Log.Message("Tree is empty");
        foreach (var data in FindRangeInclusive(int.MinValue, int.MaxValue))
            Log.Message($"{data}");
    }

    private static Node Insert(Node? node, int data)
    {
        if (node == null)
            return new() { Data = data };
        if (data < node.Data)
            node.Left = Insert(node.Left, data);
        else if (data > node.Data)
            node.Right = Insert(node.Right, data);
        // A number that is already there takes neither branch, so the tree stays as it is.
        return Balance(node);
    }

    private static Node? Delete(Node? node, int target)
    {
        if (node == null)
            return null;
        if (target < node.Data)
        {
            node.Left = Delete(node.Left, target);
        }
        else if (target > node.Data)
        {
            node.Right = Delete(node.Right, target);
        }
        else
        {
            // Without a right side the left one moves up. Otherwise the smallest number of the
            // right side replaces the target, since it is greater than all on the left, and is
            // then deleted from its old place.
            if (node.Right == null)
                return node.Left;
            var next = node.Right;
            while (next.Left != null)
                next = next.Left;
            node.Data = next.Data;
            node.Right = Delete(node.Right, next.Data);
        }

        return Balance(node);
    }

    /// <summary>
    /// Heights are not stored but counted anew through the whole subtree at each call. An empty
    /// side counts 0 and a leaf 1.
    /// </summary>
    private static int GetHeight(Node? node) => node == null ? 0 : 1 + Math.Max(GetHeight(node.Left), GetHeight(node.Right));
    private static int BalanceFactor(Node node) => GetHeight(node.Left) - GetHeight(node.Right);

    private static Node Balance(Node node)
    {
        switch (BalanceFactor(node))
        {
            case > 1:
                // A left child that leans right must be turned first. Adding 3, 1, 2 gives 3 a
                // factor of 2 and 1 a factor of -1: turning 1 left and then 3 right puts 2 on top
                // of 1 and 3.
                if (BalanceFactor(node.Left!) < 0)
                    node.Left = TurnLeft(node.Left!);
                return TurnRight(node);
            case < -1:
                if (BalanceFactor(node.Right!) > 0)
                    node.Right = TurnRight(node.Right!);
                return TurnLeft(node);
            default:
                return node;
        }
    }

    private static Node TurnRight(Node node)
    {
        // The numbers under top.Right lie between top and node, so they may hang to the left of
        // node. The pair is read before either link is written, so neither subtree is lost.
        var top = node.Left!;
        (node.Left, top.Right) = (top.Right, node);
        return top;
    }

    private static Node TurnLeft(Node node)
    {
        var top = node.Right!;
        (node.Right, top.Left) = (top.Left, node);
        return top;
    }

    public sealed class Node
    {
        public int Data { get; internal set; }
        public Node? Left { get; internal set; }
        public Node? Right { get; internal set; }
    }
}
