namespace Pelmora.Activities.Pet.Feed;

/// <summary>Tells which button of a machine was pressed and let go.</summary>
public sealed class FeedButtonEvent : BoundEvent<TreatActionButton>;

/// <summary>A button on one of the machines.</summary>
public sealed class TreatActionButton : Component
{
    /// <summary>The face of a button that is up stands out, and its icon with it.</summary>
    private static readonly Vector3 IconRest = new(0.06f, 0, 0);

    public FeedButtonEvent Action { get; } = new();

    /// <summary>Empty on the buttons of the flavour machine.</summary>
    public string TreatId { get; private set; } = "";

    public required Picture Normal { get; set; }
    public Picture? Pressed { get; set; }
    public required Sprite Button { get; set; }
    public Sprite? Icon { get; set; }
    public Shake? ShakeFX { get; set; }

    public void Initialize(Picture? icon, string treatId)
    {
        TreatId = treatId;
        if (icon == null)
            Log.Warning($"TREAT INIT ERROR: No sprite found for {treatId}");
        else
            Icon?.Picture = icon;
    }

    public void Press() => Show(Pressed ?? Button.Picture, Vector3.Zero);
    public void Release() => Show(Normal, IconRest);
    public void Shake() => ShakeFX?.Play();

    protected override void OnCreated() => Release();

    private void Show(Picture? face, Vector3 iconPlace)
    {
        Button.Picture = face;
        Icon?.Node.LocalPosition = iconPlace;
    }
}
