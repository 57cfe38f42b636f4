/*
 * Writes a pet's name on a tag as a picture and can celebrate a new one with a pop, a fade, a
 * jostle and a poof. SetPetName may be called at any time, while FitText runs by itself from
 * creation and sets the text size once the container has a height.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Pets.Names;

/// <summary>Shows the name of a pet on a tag.</summary>
public sealed class PetNameTag : Component
{
    private const float PictureShare = 0.8f;
    /// <summary>
    /// After this the text keeps the size it had.
    /// </summary>
    private const float MostSecondsOfMeasuring = 3;

    public required Text SelectedPetNameTagText { get; set; }

    /// <summary>The picture takes most of its height.</summary>
    public required Node SelectedPetNameTagTextContainer { get; set; }
    /// <summary>
    /// Read when a name is set, so a new colour shows from the next SetPetName on.
    /// </summary>
    public Color SelectedPetNameTagTextColor { get; set; } = Color.White;
    public required Node BackgroundImage { get; set; }
    public PopIn? PopInAnimation { get; set; }
    public FadedEntrance? FadedEntranceAnimation { get; set; }
    public Node? PoofFX { get; set; }

    protected override void OnCreated() => Run(FitText());

    public void SetPetName(PetName name, bool animate)
    {
        if (animate)
        {
            PopInAnimation?.Pop();
            FadedEntranceAnimation?.FadeIn();
            PlayBackgroundJostleAnimation();
            PlayPoofAnimation();
        }

        // Unlike in the list of options, having no name leaves the tag blank.
        SelectedPetNameTagText.Content = name.AsRichText(SelectedPetNameTagTextColor, emptyStringIfNone: true);
    }

    public void PlayBackgroundJostleAnimation()
    {
        var chance = Chance;
        // Two jostles at once would pull the same scale and rotation in different directions.
        KillBackgroundJostleAnimation();
        var jostle = Tween.CreateSet("BackgroundJostleAnimation");
        var size = jostle.AddTrack(0);
        size.AddScaleTo(BackgroundImage, 0.75f, 0.1f, EaseType.EaseInQuad);
        size.AddScaleTo(BackgroundImage, 1.1f, 0.15f, EaseType.EaseOutQuad);
        size.AddScaleTo(BackgroundImage, 0.95f, 0.1f, EaseType.EaseInOutQuad);
        size.AddScaleTo(BackgroundImage, 1, 0.1f, EaseType.EaseInOutQuad);

        var turn = jostle.AddTrack(1);
        // The turning starts after the first shrink of 0.1 seconds, while the background is
        // growing.
        turn.AddWait(0.15f);
        Turn(chance.Range(5f, 12f), 0.1f);
        Turn(-chance.Range(5f, 12f), 0.15f);
        Turn(chance.Range(5f, 12f), 0.08f);
        // The angles are targets and not steps, so ending at 0, like the size at 1, keeps repeated
        // jostles from adding up.
        Turn(0, 0.1f);
        jostle.Play();

        void Turn(float degrees, float seconds) =>
            turn.AddLocalRotateTo(BackgroundImage, new(0, 0, degrees), seconds, EaseType.EaseInOutSine, minimizeRotation: true);
    }

    public void KillBackgroundJostleAnimation() => Tween.KillAll();

    public void PlayPoofAnimation()
    {
        // Its particles burst when they are switched on.
        PoofFX?.Restart();
    }

    /// <summary>The container may get its size a little later than the tag.</summary>
    private IEnumerator<Step> FitText()
    {
        var end = Clock.Seconds + MostSecondsOfMeasuring;
        while (Clock.Seconds <= end)
        {
            // The height is 0 until the layout has run. A height of 50 gives a text size of 40,
            // and later changes of the container are not followed.
            if (SelectedPetNameTagTextContainer.UseBox().Rect.Height is > 0 and var height)
            {
                SelectedPetNameTagText.Size = PictureShare * height;
                yield break;
            }

            yield return Step.NextFrame;
        }
    }
}
