using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Interface.Layouts;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Texts;

/// <summary>Words on a canvas, in the rectangle of their node. Characters are counted without tags.</summary>
public sealed class Text : Graphic, IText, IPreferred
{
    private readonly TextBlock _text;

    public Text() => _text = new(this, Refresh) { Size = 52 };

    public string Content { get => _text.Content; set => _text.Content = value; }

    /// <summary>False shows tags as they are, as is right for what somebody has typed.</summary>
    public bool IsRich { get => _text.IsRich; set => _text.IsRich = value; }
    public Font? Font { get => _text.Font; set => _text.Font = value; }

    /// <summary>How thick the letters are: 500, 600 or 700.</summary>
    public int Weight { get => _text.Weight; set => _text.Weight = value; }
    public float Size { get => _text.Size; set => _text.Size = value; }

    /// <summary>When it is set, the letters shrink down to it so that everything fits into the rectangle.</summary>
    public float SmallestSize { get => _text.SmallestSize; set => _text.SmallestSize = value; }

    /// <summary>1 is what the font wants.</summary>
    public float LineSpacing { get => _text.LineSpacing; set => _text.LineSpacing = value; }
    public TextAnchor Anchor { get => _text.Anchor; set => _text.Anchor = value; }
    public bool Wraps { get => _text.Wraps; set => _text.Wraps = value; }

    /// <summary>Puts "…" where the text would leave its rectangle.</summary>
    public bool EndsWithEllipsis { get => _text.EndsWithEllipsis; set => _text.EndsWithEllipsis = value; }

    /// <summary>Outside of the letters, up to an eighth of their size.</summary>
    public float OutlineWidth { get => _text.OutlineWidth; set => _text.OutlineWidth = value; }
    public Color OutlineColor { get => _text.OutlineColor; set => _text.OutlineColor = value; }

    /// <summary>The shadow shows when it has a colour.</summary>
    public Vector2 ShadowOffset { get => _text.ShadowOffset; set => _text.ShadowOffset = value; }
    public Color ShadowColor { get => _text.ShadowColor; set => _text.ShadowColor = value; }
    public float ShadowSoftness { get => _text.ShadowSoftness; set => _text.ShadowSoftness = value; }

    /// <summary>What is read, without tags.</summary>
    public string Characters => _text.Letters;
    public IReadOnlyList<TextLink> Links => _text.Links;
    public int LineCount => Layout.LineCount;

    /// <summary>What the words take up of the rectangle, in the node's own space.</summary>
    public Rect WordArea => Layout.Area;

    /// <summary>The width of all words, on as few lines as the text has by itself.</summary>
    public float PreferredWidth => _text.Measure(float.PositiveInfinity).X;
    public float PreferredHeight => _text.Measure(Node.UseBox().Size.X).Y;

    protected override Material PlainMaterial => LetterMesh.Current.Material;

    private TextLayout Layout => _text.LayoutIn(Node.UseBox().Rect);

    /// <summary>The upright line, without width, where a caret stands before a character.</summary>
    public Rect CaretAt(int index) => Layout.CaretAt(index);

    /// <summary>Where a caret goes when a point in the node's own space is touched.</summary>
    public int IndexAt(Vector2 point) => Layout.IndexAt(point);

    /// <summary>The link under a point in the node's own space; none between them.</summary>
    public TextLink? LinkAt(Vector2 point)
    {
        var index = Links.Count > 0 ? Layout.CharacterAt(point) : -1;
        return Links.FirstOrDefault(link => index >= link.Start && index < link.Start + link.Length);
    }

    /// <summary>Gives some characters another colour until the text changes; none takes it back.</summary>
    public void ColorCharacters(int start, int length, Color? color) => _text.ColorCharacters(start, length, color);

    protected override void Populate(GraphicMesh mesh) =>
        LetterMesh.Current.Fill(mesh, _text, Layout, Color, Material ?? PlainMaterial);
}
