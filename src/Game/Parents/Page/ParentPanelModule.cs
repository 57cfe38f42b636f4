using Pelmora.Engine.Interface.Layouts;

namespace Pelmora.Parents.Page;

/// <summary>A column of the page, with its blocks below each other.</summary>
public sealed class ParentPanelModule : DialogModule
{
    private readonly List<DialogModule> _modules = [];
    private ParentSectionModule? _mySection;
    private float _width;

    public required Node PanelRect { get; set; }
    public required Column VertLayout { get; set; }

    /// <summary>Lies behind the blocks when the column has a colour.</summary>
    public required Image Card { get; set; }

    public float Height => Node.UseBox().Size.Y;
    public float Width => _width;

    public void SetUp(ParentSectionModule section, ParentPanelData data)
    {
        (_mySection, _width) = (section, ParentSectionModule.WidthOf(data.PercentWidth));
        PanelRect.UseBox().Size = new(_width, 0);
        Card.Node.IsSwitchedOn = Color.TryParse(data.Settings, out var color);
        Card.Color = color;
    }

    public void Add(DialogModule module)
    {
        _modules.Add(module);
        var box = module.Node.UseBox();
        box.Size = new(_width - VertLayout.Padding.X - VertLayout.Padding.Z, box.Size.Y);
    }

    public override void UpdateContent()
    {
        _modules.ForEach(module => module.UpdateContent());
        UpdateRectSize();
    }

    /// <summary>A column in which nothing is left to show takes no room.</summary>
    public void UpdateRectSize()
    {
        var shown = _modules.FindAll(module => module.Node.IsSwitchedOn);
        PanelRect.IsSwitchedOn = shown.Count > 0;
        if (shown.Count == 0)
        {
            PanelRect.UseBox().Size = new(_width, 0);
            return;
        }

        var (padding, spacing) = (VertLayout.Padding.Y + VertLayout.Padding.W, VertLayout.Spacing * (shown.Count - 1));
        PanelRect.UseBox().Size = new(_width, shown.Sum(module => module.Node.UseBox().Size.Y) + padding + spacing);
    }

    /// <summary>One of its blocks has another height now: all that stands below moves.</summary>
    public void Restack() => _mySection?.UpdateContent();

    internal void SetCardHeight(float height) => Card.Node.UseBox().Size = Card.Node.UseBox().Size with { Y = height };
}
