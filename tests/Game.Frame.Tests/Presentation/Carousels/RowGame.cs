using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Presentation.Carousels;

/// <summary>A dialog with a row in the middle of its canvas, 100 from item to item.</summary>
public sealed class RowDialog : DialogController
{
    public List<string> Heard { get; } = [];
}

public sealed class RowItem : InfiniteScrollModule
{
    private List<string> Heard => ((RowDialog)Parent).Heard;

    public override void Select() => Tell("select");
    public override void Unselect() { }
    public override void MarkSelected() => Tell("mark");
    public override void Focus() => Tell("focus");
    public override void Touch() => Tell("touch");
    public override void DragOut() => Tell("out");
    public override void ReleaseDragOut(Vector2 position) => Tell("drop");
    public override void ReturnToDrawer() => Tell("home");

    private void Tell(string what) => Heard.Add($"{what} {Id}");
}

/// <summary>A game with nothing but such a row, and a finger on it. Places are canvas units from its middle.</summary>
public sealed class RowGame<T> : IDisposable where T : InfiniteScroll, new()
{
    private readonly HeadlessGame _game = new();

    public RowGame(int width, Action<T>? settings = null)
    {
        _game.Write("Item.xml", """<Node><RowItem divider="#Divider" /><Node name="Divider" /></Node>""");
        var canvas = new Node("Canvas");
        canvas.Add<Canvas>();
        Dialog = new Node("Dialog", canvas).Add<RowDialog>();
        Dialog.ModulePrefabs = [Assets.Current.Find<Template>("Item")!];
        var node = new Node("Row", Dialog.Node);
        node.UseBox().Size = new(2000, 100);
        Row = node.Add<T>();
        (Row.Width, Row.HorzSpacing, Row.VerticalSpacing) = (width, 100, 100);
        settings?.Invoke(Row);
    }

    public RowDialog Dialog { get; }
    public T Row { get; }
    public string Heard => string.Join(", ", Dialog.Heard);

    /// <summary>The items that have a view, from left to right, each with its place when that is asked for.</summary>
    public string Shown(bool withPlaces = false) => string.Join(' ', Row.GetAllScrollModules<RowItem>()
        .OrderBy(item => item.Node.Position.X)
        .Select(item => withPlaces ? $"{item.Id}:{(int)MathF.Round(Place(item))}" : item.Id));

    public float PlaceOf(string id) => Place((RowItem)Row.FindActiveModuleWithId(id)!);

    public static BaseInventoryData[] Items(int count) =>
        [.. Enumerable.Range(0, count).Select(i => new BaseInventoryData { Id = $"{i}" })];

    public void Fill(int count, int selected) =>
        Row.SetItems(Items(count), Dialog, InvType.Sticker, "Item", new() { Id = $"{selected}" });

    /// <summary>Puts a finger down, moves it by these steps, one in each frame, and lifts it.</summary>
    public void Swipe(float x, float y, params Vector2[] steps)
    {
        var place = App.Current.Get<Screen>().Size / 2 + new Vector2(x, y);
        _game.Touch(TouchPhase.Began, place);
        foreach (var step in steps)
            _game.Touch(TouchPhase.Moved, place += step);
        _game.Touch(TouchPhase.Ended, place);
    }

    /// <summary>Tells what one finger does, and lets a frame pass.</summary>
    public void Put(TouchPhase phase, float x, float y, int finger = 0) =>
        _game.Touch(phase, App.Current.Get<Screen>().Size / 2 + new Vector2(x, y), finger);

    public void Advance(float seconds) => _game.Advance(seconds);
    public void Dispose() => _game.Dispose();

    private static float Place(RowItem item) => App.Current.Get<Canvases>().Running[0].Node.ToLocal(item.Node.Position).X;
}
