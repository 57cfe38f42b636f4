namespace Pelmora.Parents.Page;

/// <summary>A row of the page, as high as its highest column.</summary>
public sealed class ParentSectionModule : DialogModule
{
    private const float PageWidth = 2048;

    private readonly List<ParentPanelModule> _panels = [];
    private float _height;

    public required Node SectionRect { get; set; }
    public string TopicId { get; set; } = "";
    public string SectionId { get; set; } = "";

    public float Height => _height;

    /// <summary>It stands to the right of those before.</summary>
    public void AddPanel(ParentPanelModule panel)
    {
        panel.PanelRect.UseBox().Place = new(_panels.Sum(other => other.Width), 0);
        _panels.Add(panel);
    }

    public override void UpdateContent()
    {
        _panels.ForEach(panel => panel.UpdateContent());
        SetHeight(_panels.Select(panel => panel.Height).DefaultIfEmpty().Max());
    }

    public void SetHeight(float height)
    {
        _height = height;
        SectionRect.UseBox().Size = new(PageWidth, height);
        _panels.ForEach(panel => panel.SetCardHeight(height));
    }

    /// <summary>How wide a column with a share of the page is.</summary>
    internal static float WidthOf(float share) => share * PageWidth;
}
