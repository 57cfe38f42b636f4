namespace Pelmora.Presentation.Audio;

/// <summary>Belongs on a tray along the lower edge: whoever speaks stands higher while it is there, so that its mouth is seen.</summary>
public sealed class SpeakerStool : Component
{
    /// <summary>Of all that are there, in canvas units.</summary>
    public static float TotalHeight => App.Current.Get<Stack>().Height;

    public float Height { get; set; } = 150;

    protected override void OnEnabled() => App.Current.Get<Stack>().Height += Height;
    protected override void OnDisabled() => App.Current.Get<Stack>().Height -= Height;

    private sealed class Stack
    {
        public float Height { get; set; }
    }
}
