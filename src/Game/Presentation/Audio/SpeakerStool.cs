namespace Pelmora.Presentation.Audio;

/// <summary>
/// Belongs on a tray along the lower edge: whoever speaks stands higher while it is there, so that its mouth is seen.
/// </summary>
public sealed class SpeakerStool : Component
{
    /// <summary>Of all that are there, in canvas units.</summary>
    public static float TotalHeight
    {
        get
        {
            var (height, aspect) = (0f, App.Current.Get<Screen>().Aspect);
            foreach (var stool in App.Current.Get<Stack>().Stools)
                height += stool.Height.At(aspect);
            return height;
        }
    }

    /// <summary>
    /// By the width of the window over its height: in a wide one the speaker stands beside the tray and not behind it.
    /// </summary>
    public Curve Height { get; set; } = Curve.Constant(150);

    protected override void OnEnabled() => App.Current.Get<Stack>().Stools.Add(this);
    protected override void OnDisabled() => App.Current.Get<Stack>().Stools.Remove(this);

    private sealed class Stack
    {
        public List<SpeakerStool> Stools { get; } = [];
    }
}
