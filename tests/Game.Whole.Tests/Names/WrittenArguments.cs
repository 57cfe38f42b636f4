/*
 * Traces string literals through compiled code to the call parameters that receive them, by
 * simulating the evaluation stack in one forward pass. For each instruction, Of drops as many
 * values as Taken counts and adds those that Given describes. Merge joins the stacks of paths that
 * meet at a jump target. A value that is no known text stays on the simulated stack as an empty
 * array, so that the positions of the others remain right.
 */
using Mono.Cecil;
using Mono.Cecil.Cil;

namespace Pelmora.Tests.Names;

/// <summary>A text that stands in the code as an argument of a call.</summary>
/// <param name="Place">file and line</param>
internal sealed record WrittenArgument(string Text, MethodReference Called, int Parameter, string Place);

/// <summary>Follows the texts of a compiled method to the calls that take them.</summary>
internal static class WrittenArguments
{
    public static IEnumerable<WrittenArgument> Of(MethodDefinition method)
    {
        // For each value on the stack, the texts that it can be: "a ? b : c" leaves two.
        List<string[]> stack = [];
        // Holds the stacks that forward jumps carry to their targets until the pass gets there. A
        // backward jump writes an entry for an instruction already passed, which is not read
        // again.
        Dictionary<Instruction, List<string[]>> atTargets = [];
        var place = method.FullName;
        foreach (var instruction in method.Body.Instructions)
        {
            if (method.DebugInformation.GetSequencePoint(instruction) is { IsHidden: false } point)
                place = $"{point.Document.Url}:{point.StartLine}";
            stack = Merge(stack, atTargets.GetValueOrDefault(instruction));

            // The simulated stack can be shorter than what is taken: a catch handler starts with
            // an exception that is not simulated, and its first pop would give -1 without the Max.
            var kept = Math.Max(stack.Count - Taken(instruction), 0);
            var taken = stack[kept..];
            stack = [.. stack[..kept], .. Given(instruction, taken)];
            if (instruction is { OpCode.FlowControl: FlowControl.Call, Operand: MethodReference called })
            {
                // TakeLast drops the instance of an instance call, so that index 0 is the first
                // declared parameter.
                foreach (var (parameter, texts) in taken.TakeLast(called.Parameters.Count).Index())
                {
                    foreach (var text in texts)
                        yield return new(text, called, parameter, place);
                }
            }

            foreach (var target in instruction.Operand is Instruction one ? [one] : instruction.Operand as Instruction[] ?? [])
                atTargets[target] = Merge(stack, atTargets.GetValueOrDefault(target));
            // The next instruction is not reached from here, so its stack comes from recorded
            // jumps alone.
            if (instruction.OpCode.FlowControl is FlowControl.Branch or FlowControl.Return or FlowControl.Throw)
                stack = [];
        }
    }

    /// <summary>
    /// An empty stack gives way to the other. Otherwise the slots are paired from the bottom:
    /// [["b"]] and [["c"]] become [["b", "c"]].
    /// </summary>
    private static List<string[]> Merge(List<string[]> one, List<string[]>? other) =>
        other == null ? one : one.Count == 0 ? other : [.. one.Zip(other, (first, second) => first.Union(second).ToArray())];

    private static int Taken(Instruction instruction) => instruction.OpCode.StackBehaviourPop switch
    {
        StackBehaviour.Pop0 or StackBehaviour.PopAll => 0,
        StackBehaviour.Varpop => instruction.Operand is IMethodSignature called
            ? called.Parameters.Count + (called.HasThis && instruction.OpCode != OpCodes.Newobj ? 1 : 0)
            : 0,
        // The others are named after what they take, as "Popref_popi".
        var behaviour => behaviour.ToString().Split('_').Length,
    };

    /// <summary>
    /// The order of cases matters: a literal and a Dup are caught before the general ones.
    /// GetElementType looks through modifiers, so that an init accessor, whose void carries one,
    /// counts as giving nothing.
    /// </summary>
    private static string[][] Given(Instruction instruction, List<string[]> taken) => instruction switch
    {
        { Operand: string text } => [[text]],
        { OpCode.Code: Code.Dup } => [.. taken, .. taken],
        { OpCode.StackBehaviourPush: StackBehaviour.Push0 } => [],
        { OpCode.StackBehaviourPush: StackBehaviour.Varpush, Operand: IMethodSignature called }
            when called.ReturnType.GetElementType().MetadataType == MetadataType.Void => [],
        _ => [[]],
    };
}
