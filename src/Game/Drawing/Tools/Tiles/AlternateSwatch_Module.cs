namespace Pelmora.Drawing.Tools.Tiles;

/// <summary>A swatch that has three pictures; each colour keeps to one of them.</summary>
public sealed class AlternateSwatch_Module : Swatch_Module
{
    private const int PictureCount = 3;

    public IReadOnlyList<Node> Images { get; set; } = [];

    public override void SetData(BaseInventoryData data)
    {
        base.SetData(data);
        var shown = int.TryParse(data.Id, out var number) ? number % PictureCount : Chance.Range(0, PictureCount);
        for (var i = 0; i < Images.Count; i++)
            Images[i].IsSwitchedOn = i == shown;
    }
}
