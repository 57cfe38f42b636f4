/*
 * Fills two endless rows with the same stickers and lets those of the drawer be pulled onto a
 * wall. ShelfProof makes the items and passes itself to both rows as owner. ShelfSticker shows one
 * item, lights up while in focus, and on release reaches the wall through that owner.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>Two rows of stickers: one to choose from, one to pull stickers out of and onto the wall.</summary>
public sealed class ShelfProof : DialogController
{
    public InfiniteScroll? Choice { get; set; }
    public InfiniteScroll? Drawer { get; set; }
    public Node? Wall { get; set; }
    public IReadOnlyList<string> Pictures { get; set; } = [];
    public int Count { get; set; } = 500;

    protected override void OnStart()
    {
        // The number keeps ids unique though the pictures repeat: with three pictures, item 7 is
        // "7" and the second name. SetData splits at the blank, so a picture name must not contain
        // one.
        var items = Enumerable.Range(0, Count)
            .Select(i => new BaseInventoryData { Id = $"{i} {Pictures[i % Pictures.Count]}" }).ToArray();
        // The start items are the second and the eighth, so Count must be at least 8.
        Choice!.SetItems(items, this, InvType.Sticker, "ShelfTile", items[1]);
        Drawer!.SetItems(items, this, InvType.Sticker, "ShelfSticker", items[7]);
        Choice.SettleOnStartItem(2400, 1);
        Drawer.SlideIn();
    }
}

/// <summary>A sticker in a row. Let go on the wall, it stays there.</summary>
public sealed class ShelfSticker : InfiniteScrollModule
{
    public Image? Picture { get; set; }

    /// <summary>Shown under the one in the middle.</summary>
    public Node? Light { get; set; }

    public override void SetData(BaseInventoryData data)
    {
        base.SetData(data);
        Picture!.Picture = Assets.Current.Find<Picture>(data.Id.Split(' ')[1]);
        Unfocus();
    }

    public override void Select() => DefaultSelectAnim();
    public override void Unselect() => IsSelected = false;
    public override void MarkSelected() => IsSelected = true;
    public override void Focus() => Switch(true);
    public override void Unfocus() => Switch(false);
    public override void DragOut() => Node.LocalScale *= 1.3f;

    public override void ReleaseDragOut(Vector2 position)
    {
        // Leaves a new node on the wall at 1.3 times the size, matching the enlarged tile, and
        // then shrinks the tile back for the row. Parent has to be a ShelfProof, or the cast
        // fails.
        var left = new Node("Sticker", ((ShelfProof)Parent).Wall) { Position = Node.Position };
        left.UseBox().Size = Picture!.Node.UseBox().Size * 1.3f;
        left.Add<Image>().Picture = Picture.Picture;
        Node.LocalScale /= 1.3f;
    }

    private void Switch(bool isLit)
    {
        if (Light.Exists())
            Light.IsSwitchedOn = isLit;
    }
}
