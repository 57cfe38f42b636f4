namespace Pelmora.Drawing.Tools.Tiles;

/// <summary>The base of all tiles that a drawer of the tool box offers: a picture, and a highlight while it is chosen.</summary>
/// <param name="dataName">what it wants to be filled with, in the log</param>
public abstract class ChoiceTile<T>(string dataName) : InfiniteScrollModule where T : BaseInventoryData
{
    /// <summary>What it offers; none until it is filled.</summary>
    public T? Data { get; private set; }
    public required Image Fill { get; set; }
    public required Node Highlight { get; set; }

    public override void SetData(BaseInventoryData data)
    {
        if (data is not T item)
        {
            Log.Error($"Error: Could not convert data to {dataName}.");
            return;
        }

        base.SetData(data);
        Node.Name = data.Id;
        Data = item;
        Show(item);
    }

    // The drawer refills its tiles while one of them stays chosen.
    public override void Reset() { }

    public override void Select()
    {
        if (Data is not { } item)
            return;
        Mark();
        Choose(item);
    }

    public override void Unselect()
    {
        if (IsSelected)
            Highlight.IsSwitchedOn = false;
        IsSelected = false;
    }

    public override void MarkSelected() => Mark();

    public override void SetDivider(bool active, bool top)
    {
        base.SetDivider(active, top);
        if (active)
            Divider?.Box?.Place = DividerPlace;
    }

    /// <summary>Where the mark for the beginning of a group stands.</summary>
    protected virtual Vector2 DividerPlace => default;

    protected abstract void Show(T item);

    /// <summary>Tells everybody that the child has taken this one.</summary>
    protected abstract void Choose(T item);

    protected override void Initialize() => Highlight.IsSwitchedOn = false;

    protected void Mark()
    {
        DefaultSelectAnim();
        Highlight.IsSwitchedOn = true;
    }
}
