/*
 * Marks where a character of the word belongs and draws the eye to it while it is asked for. Setup
 * fills the slot and puts it at rest, ToggleActive(true) lights the outline, opens the collider
 * and starts the pulse, and OnDropLetter hides both pictures once a tile takes over. The pulse
 * runs under one name, so each change of state first kills what runs under it.
 */
namespace Pelmora.Activities.Learning.Letters;

/// <summary>The place of one character of the word. While it is asked for, it shows that character.</summary>
public sealed class LettersDropSlot : Component
{
    private const string Pulse = "AnimateLetter";
    private const float PulseSeconds = 0.5f;

    private float _letterStartScale = 1;

    public required Sprite LetterImage { get; set; }
    public required Sprite Outline { get; set; }
    public required FlatBox ColliderRef { get; set; }

    public string Letter { get; private set; } = "";

    /// <summary>It shows a sign from the start, and takes no tile.</summary>
    public bool AutoFill { get; private set; }

    public void Setup(string letter, Picture image, bool autoFill)
    {
        (Letter, LetterImage.Picture, AutoFill) = (letter, image, autoFill);
        ToggleActive(false);
        // ToggleActive(false) has just hidden the image, so a sign must be shown after it, not
        // before.
        LetterImage.Enabled = autoFill;
        Outline.Node.IsSwitchedOn = !autoFill;
    }

    public void ToggleActive(bool isOn)
    {
        Outline.SetAlpha(isOn ? 1 : 0.35f);
        ColliderRef.Enabled = LetterImage.Enabled = isOn;
        Tween.Kill(Pulse);
        if (isOn)
            AnimateLetter();
    }

    public void OnDropLetter()
    {
        ToggleActive(false);
        LetterImage.Node.IsSwitchedOn = Outline.Node.IsSwitchedOn = false;
    }

    /// <summary>
    /// The pulse swings between 95 and 105 percent of this size, which is therefore read once here
    /// and not from an image in mid-pulse.
    /// </summary>
    protected override void OnCreated() => _letterStartScale = LetterImage.Node.LocalScale.X;

    private void AnimateLetter()
    {
        var pulse = Tween.CreateSet(Pulse);
        var (size, alpha) = (pulse.AddTrack(0).Loop(), pulse.AddTrack(1).Loop());
        size.AddScaleTo(LetterImage.Node, _letterStartScale * 1.05f, PulseSeconds, EaseType.EaseInOutQuad);
        size.AddScaleTo(LetterImage.Node, _letterStartScale * 0.95f, PulseSeconds, EaseType.EaseInOutQuad);
        alpha.AddSpriteFadeTo(LetterImage, 1, PulseSeconds, EaseType.EaseInOutQuad);
        alpha.AddSpriteFadeTo(LetterImage, 0.5f, PulseSeconds, EaseType.EaseInOutQuad);
        pulse.Play();
    }
}
