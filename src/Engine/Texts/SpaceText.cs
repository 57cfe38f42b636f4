using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Texts;

/// <summary>Words that stand in the scene like a picture. Sizes are in units of the scene.</summary>
public sealed class SpaceText : Drawable, IText
{
    private readonly TextBlock _text;
    private readonly DrawnMesh _drawn = new();
    private Color _drawnColor;
    private Material? _drawnMaterial;
    private bool _isStale = true;

    public SpaceText()
    {
        _text = new(this, () => _isStale = true) { Size = 0.5f, Wraps = false };
        Materials = [LetterMesh.Current.Material];
    }

    public string Content { get => _text.Content; set => _text.Content = value; }
    public Font? Font { get => _text.Font; set => _text.Font = value; }

    /// <summary>How thick the letters are: 500, 600 or 700.</summary>
    public int Weight { get => _text.Weight; set => _text.Weight = value; }
    public float Size { get => _text.Size; set => _text.Size = value; }

    /// <summary>The rectangle around the node that the words keep to; lines may have any length when it has no width.</summary>
    public Vector2 Room
    {
        get;
        set
        {
            _text.Wraps = value.X > 0;
            _isStale |= field != value;
            field = value;
        }
    }

    /// <summary>When it is set, the letters shrink down to it so that everything fits into the room.</summary>
    public float SmallestSize { get => _text.SmallestSize; set => _text.SmallestSize = value; }
    public float LineSpacing { get => _text.LineSpacing; set => _text.LineSpacing = value; }
    public TextAnchor Anchor { get => _text.Anchor; set => _text.Anchor = value; }

    /// <summary>Outside of the letters, up to an eighth of their size.</summary>
    public float OutlineWidth { get => _text.OutlineWidth; set => _text.OutlineWidth = value; }
    public Color OutlineColor { get => _text.OutlineColor; set => _text.OutlineColor = value; }

    /// <summary>The shadow shows when it has a colour.</summary>
    public Vector2 ShadowOffset { get => _text.ShadowOffset; set => _text.ShadowOffset = value; }
    public Color ShadowColor { get => _text.ShadowColor; set => _text.ShadowColor = value; }
    public float ShadowSoftness { get => _text.ShadowSoftness; set => _text.ShadowSoftness = value; }

    public override Bounds Bounds
    {
        get
        {
            var words = Layout.Area;
            var edge = new Vector2(OutlineWidth + ShadowSoftness) + Vector2.Abs(ShadowOffset);
            return new Bounds(new(words.Center, 0), new(words.Size + edge * 2, 0)).Transformed(Node.WorldMatrix);
        }
    }

    private TextLayout Layout => _text.LayoutIn(Rect.Around(default, Room));

    protected internal override void Draw(DrawList list)
    {
        if (_isStale || _drawnColor != Color || _drawnMaterial != Materials[0])
        {
            (_isStale, _drawnColor, _drawnMaterial) = (false, Color, Materials[0]);
            var mesh = App.Current.Get<GraphicMesh>();
            mesh.Restart();
            LetterMesh.Current.Fill(mesh, _text, Layout, Color, Materials[0]);
            _drawn.Take(mesh);
        }

        _drawn.Draw(list, Node.WorldMatrix, Color.White);
    }
}
