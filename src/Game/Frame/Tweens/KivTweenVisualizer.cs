namespace Pelmora.Frame.Tweens;

/// <summary>
/// Shows a set on the screen while it plays: a bar for each track, a block for each clip, and where it is now. For people
/// who work on motion.
/// </summary>
public sealed class KivTweenVisualizer : Component
{
    private const float Width = 1200;
    private const float BarHeight = 34;

    private readonly List<(KivTween.Track Track, Node Marker)> _markers = [];
    private KivTween.Set? _set;

    /// <summary>At this height above the lower edge.</summary>
    public static void Display(KivTween.Set set, float height)
    {
        var canvas = new Node("KivTweenVisualizer");
        canvas.Add<Canvas>().Order = 100;
        var panel = AddBox(canvas, new(0, height), new(Width, BarHeight * (set.TrackCount + 1.5f)), Color.Black.WithAlpha(0.85f));
        panel.Box!.AnchorMin = panel.Box.AnchorMax = panel.Box.Pivot = new(0.5f, 0);
        var name = new Node("Name", panel).Add<Engine.Texts.Text>();
        name.Node.Box!.Place = new(0, panel.Box.Size.Y / 2 - BarHeight / 2);
        name.Node.Box.Size = new(Width, BarHeight);
        (name.Content, name.Size) = ($"{set.Tag} - Time: {set.Length} sec.", 26);

        var view = canvas.Add<KivTweenVisualizer>();
        view._set = set;
        for (var i = 0; i < set.TrackCount; i++)
            view.AddBar(panel, set, set.Tracks[i], panel.Box.Size.Y / 2 - BarHeight * (i + 1.75f));
    }

    protected override void Update()
    {
        if (_set is not { Active: true })
        {
            Node.Destroy();
            return;
        }

        foreach (var (track, marker) in _markers)
            marker.Box!.AnchorMin = marker.Box.AnchorMax = new(Math.Min(1, track.CurrentTime / track.Length), 0.5f);
    }

    private void AddBar(Node panel, KivTween.Set set, KivTween.Track track, float y)
    {
        var width = (Width - 20) * track.Length / Math.Max(set.Length, 0.001f);
        var bar = AddBox(panel, new(10 + (width - Width) / 2, y), new(width, BarHeight - 6), Color.White.WithAlpha(0.25f));
        var start = 0f;
        foreach (var clip in track.Clips)
        {
            var share = clip.Length / Math.Max(track.Length, 0.001f);
            var (place, size) = (new Vector2(width * (start + share / 2 - 0.5f), 0), new Vector2(width * share - 4, BarHeight - 12));
            AddBox(bar, place, size, clip.DebugColor.WithAlpha(0.7f));
            start += share;
        }

        _markers.Add((track, AddBox(bar, Vector2.Zero, new(4, BarHeight), Color.White)));
    }

    private static Node AddBox(Node parent, Vector2 place, Vector2 size, Color color)
    {
        var node = new Node("Box", parent);
        (node.UseBox().Place, node.UseBox().Size) = (place, size);
        var image = node.Add<Image>();
        (image.Color, image.CatchesPointers) = (color, false);
        return node;
    }
}
