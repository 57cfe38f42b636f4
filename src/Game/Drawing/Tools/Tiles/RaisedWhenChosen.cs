namespace Pelmora.Drawing.Tools.Tiles;

/// <summary>Lets a thing stand higher than its neighbours while it is the chosen one.</summary>
public sealed class RaisedWhenChosen : Component
{
    private const float Ease = 0.25f;

    /// <summary>Is switched on while it is chosen.</summary>
    public required Node Mark { get; set; }
    public float Height { get; set; } = 46;

    protected override void Update()
    {
        var box = Node.UseBox();
        box.Place = new(box.Place.X, float.Lerp(box.Place.Y, Mark.IsSwitchedOn ? Height : 0, Ease));
    }
}
