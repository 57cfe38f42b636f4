/*
 * Shows the wanted treat and flavour as two canvas bubbles that pop in and out. SetData fills in
 * the pictures, while OnEnter and OnExit each hand their own scale clips to Pop. Pop plays them
 * for the flavour first and for the treat a little later, and the finished set reports Entered or
 * Exited.
 */
namespace Pelmora.Activities.Pet.Feed;

/// <summary>Shows a pet's request on the canvas instead of over its head.</summary>
public sealed class PetTreatRequest_Ctrl : DialogController
{
    private const float TreatDelaySeconds = 0.25f;
    private static readonly Vector3 Mirrored = new(-1, 1, 1);

    public required Image Flavor { get; set; }
    public required Image Treat { get; set; }
    public required Node FlavorBubble { get; set; }
    public required Node TreatBubble { get; set; }

    public void SetData(string treatId, string flavorId)
    {
        // An id that is not found leaves the earlier picture in place.
        if (Managers.Inventory.GetItem<PetTreatItem>(InvType.PetTreat, treatId) is { } treat)
            Treat.Picture = treat.Thumbnail;
        if (Managers.Inventory.GetItem<PetTreatFlavorItem>(InvType.PetTreatFlavor, flavorId) is { } flavor)
            (Flavor.Picture, Flavor.Color) = (flavor.Icon, flavor.BaseColor);
    }

    protected override void OnEnter()
    {
        // Both start at nothing, or the treat bubble would stand there in full during its delay.
        FlavorBubble.LocalScale = TreatBubble.LocalScale = Vector3.Zero;
        Pop(Tween.CreateSet("RequestEnter", Entered), (track, bubble, size, peak) =>
        {
            track.AddScaleTo(bubble, size * peak, 0.25f, EaseType.EaseOutQuad);
            track.AddScaleTo(bubble, size * 0.9f, 0.15f, EaseType.EaseInOutQuad);
            track.AddScaleTo(bubble, size, 0.1f, EaseType.EaseInQuad);
        });
    }

    protected override void OnExit() => Pop(Tween.CreateSet("RequestExit", Exited), (track, bubble, size, peak) =>
    {
        track.AddScaleTo(bubble, size * peak, 0.15f, EaseType.EaseOutQuad);
        track.AddScaleTo(bubble, 0, 0.15f, EaseType.EaseInOutQuad);
    });

    private void Pop(KivTween.Set set, Action<KivTween.Track, Node, Vector3, float> addClips)
    {
        addClips(set.AddTrack(0), FlavorBubble, Vector3.One, 1.2f);
        // The wait shares track 1 with the treat's clips and so pushes them back: entering takes
        // 0.5 seconds a bubble, and 0.75 in all.
        set.AddTrack(1).AddWait(TreatDelaySeconds);
        // The size is mirrored in X, so the peak on entering is (-1.25, 1.25, 1.25) and the bubble
        // stays flipped throughout.
        addClips(set.AddTrack(1), TreatBubble, Mirrored, 1.25f);
        set.Play();
    }
}
