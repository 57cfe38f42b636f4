namespace Pelmora.Presentation.Audio;

/// <summary>
/// Belongs on what lies along the lower edge: whoever speaks stands higher behind a tray, so that its mouth is seen, and steps
/// aside for a button in its corner.
/// </summary>
public sealed class SpeakerStool : Component
{
    /// <summary>Of all that are there, in canvas units.</summary>
    public static Vector3 Place
    {
        get
        {
            var (place, aspect) = (Vector3.Zero, App.Current.Get<Screen>().Aspect);
            foreach (var stool in App.Current.Get<Stack>().Stools)
                place += new Vector3(stool.StepAside.At(aspect), stool.Height.At(aspect), 0);
            return place;
        }
    }

    /// <summary>
    /// By the width of the window over its height: in a wide one the speaker stands beside the tray and not behind it.
    /// </summary>
    public Curve Height { get; set; } = Curve.Constant(150);

    /// <summary>How far the speaker moves to the right, by the same measure.</summary>
    public Curve StepAside { get; set; } = Curve.Constant(0);

    protected override void OnEnabled() => App.Current.Get<Stack>().Stools.Add(this);
    protected override void OnDisabled() => App.Current.Get<Stack>().Stools.Remove(this);

    private sealed class Stack
    {
        public List<SpeakerStool> Stools { get; } = [];
    }
}
