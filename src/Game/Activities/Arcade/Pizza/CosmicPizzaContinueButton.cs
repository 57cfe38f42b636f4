namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The one way on from a station. It slides in when there is something to go on with.</summary>
public sealed class CosmicPizzaContinueButton : Component
{
    private const string Tag = "button";
    private const float SlideSeconds = 0.25f;

    private static readonly Vector2 Away = new(280, 0);

    /// <summary>What slides; its place is counted from where it rests.</summary>
    public Node? Button { get; set; }

    /// <summary>Also while it slides out.</summary>
    public bool IsActive { get; private set; }

    public void Display(bool show, bool immediate)
    {
        if (!Button.Exists())
            return;
        if (immediate)
        {
            Tween.Kill(Tag);
            IsActive = show;
            Button.UseBox().Place = show ? Vector2.Zero : Away;
            Button.LocalScale = Vector3.One;
            Button.IsSwitchedOn = show;
            return;
        }

        if (show == IsActive)
            return;
        var slide = Tween.CreateSet(Tag);
        slide.AddTrack(0).AddUIMoveTo(Button, show ? Vector2.Zero : Away, SlideSeconds, EaseType.EaseInQuad);
        slide.AddTrack(1).AddWait(show ? 0.4f : 0.2f);
        slide.AddTrack(1).AddWobble(Button);
        if (show)
            IsActive = Button.IsSwitchedOn = true;
        else
            slide.SetEndAction(() => IsActive = Button.IsSwitchedOn = false);
        slide.Play();
    }
}

internal static class Wobbles
{
    extension(KivTween.Track track)
    {
        /// <summary>Wide, slim, and as it was.</summary>
        public void AddWobble(Node? node)
        {
            track.AddScaleTo(node, new Vector3(1.15f, 1, 1), 0.2f, EaseType.EaseOutQuad);
            track.AddScaleTo(node, new Vector3(0.95f, 1.05f, 1), 0.15f, EaseType.EaseInOutQuad);
            track.AddScaleTo(node, Vector3.One, 0.15f, EaseType.EaseInQuad);
        }
    }
}
