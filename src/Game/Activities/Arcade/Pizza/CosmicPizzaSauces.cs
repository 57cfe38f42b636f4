/*
 * Follows the sauce station from the choice of a pot to the covered pizza. SelectSauce notes the
 * type and marks the pot, the stroke signals switch _isColoring, and Update reads both to decide
 * in each frame whether to invite a choice, paint or remind. What is covered, and with which
 * sauces, is asked of SauceColliders. A choice stays in force until Reset.
 */
namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The pots of sauce. While the child paints, it follows how much of the pizza is covered, and with what.</summary>
public sealed class CosmicPizzaSauces : Component
{
    private const float SecondsUntilReminder = 15;

    private Type _currentType;
    private bool _didSelectSauce;
    private bool _isColoring;

    public enum Type
    {
        Yellow,
        Red,
        Blue,
        CandyCane,
    }

    public required CosmicPizzaLocation Location { get; set; }
    public required Node Tray { get; set; }
    public IReadOnlyList<CosmicPizzaSauce> Sauces { get; set; } = [];

    /// <summary>Shows the finished sauce on the pizza.</summary>
    public required Sprite SauceRenderer { get; set; }
    public required CosmicPizzaSauceColliders SauceColliders { get; set; }
    public required CosmicPizzaSauceSounds SauceSounds { get; set; }

    public bool IsFinished => SauceColliders.IsFinished;
    public List<Type> PlacedSauces => SauceColliders.PlacedSauces;

    public void Reset()
    {
        SauceRenderer.Node.IsSwitchedOn = false;
        // Cleared here because SelectSauce(null) unmarks the pots but leaves _didSelectSauce as it
        // was.
        _didSelectSauce = _isColoring = false;
        SelectSauce(null);
        SauceColliders.Reset();
    }

    public void SelectSauce(CosmicPizzaSauce? sauce)
    {
        // Behind a change of station the pots are on their way out, or in.
        if (sauce != null && !Location.IsStationReady)
            return;
        // Null gets past the station check, so Reset can clear the choice even during a change of
        // station. A refused pot changes nothing: the earlier one stays chosen.
        SauceSounds.SetSauceHasBeenSelected(sauce != null);
        if (sauce != null)
        {
            _currentType = sauce.Type;
            Location.SelectSauce(sauce);
            _didSelectSauce = true;
        }

        foreach (var pot in Sauces)
            pot.SetSelected(sauce);
    }

    public void SetTexture(Texture texture)
    {
        SauceRenderer.Picture = Picture.Of(texture);
        SauceRenderer.Node.IsSwitchedOn = true;
    }

    protected override void OnCreated()
    {
        Listen(SignalType.ColoringStrokeBegan, StrokeBegan);
        Listen(SignalType.ColoringStrokeEnded, StrokeEnded);
    }

    protected override void Update()
    {
        // Painting comes before the reminder, so IsTimeToRemind is asked only in frames without a
        // stroke.
        if (!_didSelectSauce)
            InviteToChoose();
        else if (_isColoring)
            SauceColliders.Step(KitchenView.Finger, _currentType);
        else if (SauceColliders.IsTimeToRemind(SecondsUntilReminder))
            Location.PlaySound("CosmicPizza_FTUE_CoverSauce");
    }

    private void InviteToChoose()
    {
        if (!Location.IsStationReady || !SauceColliders.IsTouched)
            return;
        foreach (var pot in Sauces)
            pot.Dip();
        Managers.SoundManager.PlaySound("General_ObjectDrop");
    }

    private void StrokeBegan() => _isColoring = true;
    private void StrokeEnded() => _isColoring = false;
}
