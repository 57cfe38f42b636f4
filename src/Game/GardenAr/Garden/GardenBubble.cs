namespace Pelmora.GardenAr.Garden;

/// <summary>What the bubbles beside the plant have in common, whether they count grains or water.</summary>
internal static class GardenBubble
{
    /// <summary>Shows a tick, because the bubble is full.</summary>
    public static void Tick(Component owner, Node checkmark)
    {
        checkmark.IsSwitchedOn = true;
        owner.PlayOwnSound("General_ObjectiveComplete");
        var bounce = owner.Tween.CreateSet("BounceBubbleTween");
        bounce.AddTrack(1).AddScaleTo(checkmark, new Vector3(2, 2, 1), 0.0625f, EaseType.EaseOutQuart);
        bounce.AddTrack(1).AddScaleTo(checkmark, 1, 0.1875f, EaseType.EaseInOutQuart);
        bounce.Play();
    }
}
