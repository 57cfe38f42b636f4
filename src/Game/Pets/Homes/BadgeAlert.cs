/*
 * Shows text on a badge with a bouncing entrance; PetZone sets the text first and then calls
 * PopIn.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Pets.Homes;

/// <summary>A badge with a number that stands in a scene.</summary>
public sealed class BadgeAlert : Component
{
    public required SpaceText TextBox { get; set; }

    /// <summary>What pops.</summary>
    public required Node Container { get; set; }
    public Sprite? Icon { get; set; }

    public void PopIn()
    {
        Node.IsSwitchedOn = true;
        // Starting from a tenth each time, the swings to 1.5, 0.75 and 1.1 end at scale 1 after
        // 0.2 + 0.15 + 0.1 + 0.1 = 0.55 seconds.
        Container.LocalScale = new(0.1f);
        var set = Tween.CreateSet("pop");
        var track = set.AddTrack(0);
        track.AddScaleTo(Container, 1.5f, 0.2f, EaseType.EaseOutQuad);
        track.AddScaleTo(Container, 0.75f, 0.15f, EaseType.EaseInOutQuad);
        track.AddScaleTo(Container, 1.1f, 0.1f, EaseType.EaseInOutQuad);
        track.AddScaleTo(Container, 1, 0.1f, EaseType.EaseInOutQuad);
        set.Play();
    }
}
