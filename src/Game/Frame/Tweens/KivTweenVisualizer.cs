/*
 * Draws a set as a small panel on a canvas of its own. Display builds everything once, with AddBar
 * laying out one track at a time and noting its marker in the list of bars. After that, Update
 * only moves the markers and destroys the canvas when the set is no longer active. Tracks and
 * clips added after Display are not drawn.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Frame.Tweens;

/// <summary>
/// Shows a set on the screen while it plays: a bar for each track, a block for each clip, and where it is now. For people
/// who work on motion.
/// </summary>
public sealed class KivTweenVisualizer : Component
{
    private const float Width = 600;
    private const float LineHeight = 12;
    /// <summary>
    /// Bars begin 2 units from the left, so the longest ends at the panel's right edge.
    /// </summary>
    private const float LongestBar = Width - 2;

    /// <summary>The screen is 800 of its units high.</summary>
    private const float Scale = 1536 / 800f;

    private readonly List<(KivTween.Track Track, Node Bar, Node Marker)> _bars = [];
    private KivTween.Set? _set;

    /// <summary>At this height above the lower edge.</summary>
    public static void Display(KivTween.Set set, float height)
    {
        var canvas = new Node("KivTweenVisualizer");
        canvas.Add<Canvas>().Order = 100;
        // One line for the heading and one for each track: two tracks make it 36 high.
        var panel = AddBox(canvas, $"Set {set.Tag}", new(0, height * Scale), new(Width, LineHeight * (set.TrackCount + 1)),
            Color.Black.WithAlpha(0.95f));
        // AddBox has tied the panel to the upper left corner; this must follow it, so that the
        // height counts from the lower edge.
        panel.Box!.AnchorMin = panel.Box.AnchorMax = panel.Box.Pivot = Vector2.Zero;
        panel.LocalScale = new(Scale);
        var name = new Node("Name", panel).Add<Text>();
        Place(name.Node, new(10, -1), new(Width - 20, LineHeight));
        (name.Content, name.Size, name.Color) = ($"{set.Tag} - Time: {set.Length} sec.", 9, new(0.5f, 0.5f, 0.5f));
        name.Anchor = TextAnchor.Left;

        var view = canvas.Add<KivTweenVisualizer>();
        // Must be there before the first update, which takes a missing set for a finished one and
        // destroys the canvas.
        view._set = set;
        for (var i = 0; i < set.TrackCount; i++)
            view.AddBar(panel, set, set.Tracks[i], -LineHeight * (i + 1));
    }

    protected override void Update()
    {
        if (_set is not { Active: true })
        {
            Node.Destroy();
            return;
        }

        // The share of the track's time that has passed, at most 1 so that the marker stays on its
        // bar: 1 of 2 seconds on a bar of 299 gives 149.5.
        foreach (var (track, bar, marker) in _bars)
            marker.Box!.Place = new(Math.Min(1, track.CurrentTime / track.Length) * bar.Box!.Size.X, -LineHeight / 2);
    }

    private void AddBar(Node panel, KivTween.Set set, KivTween.Track track, float y)
    {
        // In proportion to the set: a track of 2 seconds in a set of 4 gets 598 × 2 / 4 = 299. The
        // lower limit avoids a division by zero for a set without length.
        var width = LongestBar * track.Length / Math.Max(set.Length, 0.001f);
        var bar = AddBox(panel, "Track", new(2, y), new(width, 10), Color.White.WithAlpha(0.25f));
        var start = 0f;
        foreach (var clip in track.Clips)
        {
            var length = width * clip.Length / Math.Max(track.Length, 0.001f);
            // One unit is left free on either side, so neighbouring blocks stand 2 apart.
            AddBox(bar, "Clip", new(start + 1, -1), new(length - 2, 8), GetClipColor(clip.TweenType).WithAlpha(0.5f));
            start += length;
        }

        var marker = AddBox(bar, "Marker", Vector2.Zero, new(1, LineHeight), Color.White);
        // Held by its middle, so that half a line down centres it in the track's line.
        marker.Box!.Pivot = new(0, 0.5f);
        _bars.Add((track, bar, marker));
    }

    /// <summary>
    /// Waits and the UI kinds have no colour of their own and are black.
    /// </summary>
    private static Color GetClipColor(KivTweenType type) => Color.Hex(type switch
    {
        KivTweenType.MoveTo => "911EF9",
        KivTweenType.LocalMoveTo => "AA82FC",
        KivTweenType.MoveBy => "055DE1",
        KivTweenType.LocalMoveBy => "81B3FE",
        KivTweenType.MoveToModifier => "03CEDB",
        KivTweenType.ScaleTo => "008E47",
        KivTweenType.ScaleFrom => "3DC57A",
        KivTweenType.RotateTo => "C5453D",
        KivTweenType.RotateBy => "DF9894",
        KivTweenType.Function => "CB17BC",
        _ => "000000",
    });

    private static Node AddBox(Node parent, string name, Vector2 place, Vector2 size, Color color)
    {
        var node = new Node(name, parent);
        Place(node, place, size);
        // Catches no pointers, so the picture does not take clicks from what lies below it.
        var image = node.Add<Image>();
        (image.Color, image.CatchesPointers) = (color, false);
        return node;
    }

    /// <summary>Seen from the upper left corner of its parent.</summary>
    private static void Place(Node node, Vector2 place, Vector2 size)
    {
        var box = node.UseBox();
        // With all three at the upper left corner, x grows to the right and places further down
        // have a negative y.
        box.AnchorMin = box.AnchorMax = box.Pivot = new(0, 1);
        (box.Place, box.Size) = (place, size);
    }
}
