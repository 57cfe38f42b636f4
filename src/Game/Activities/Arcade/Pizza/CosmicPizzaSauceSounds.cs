/*
 * Plays the ladle sound from the start of a colouring stroke to its end, but only if a pot is
 * chosen when the stroke begins.
 */
namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The ladle is heard while it spreads sauce.</summary>
public sealed class CosmicPizzaSauceSounds : Component
{
    private bool _sauceHasBeenSelected;
    private string? _soundId;

    public bool SoundIsCurrentlyPlaying => _soundId != null;

    public void SetSauceHasBeenSelected(bool isSelected) => _sauceHasBeenSelected = isSelected;

    protected override void OnEnabled()
    {
        Listen(SignalType.ColoringStrokeBegan, StrokeBegan);
        Listen(SignalType.ColoringStrokeEnded, StrokeEnded);
    }

    /// <summary>
    /// Being switched off in mid-stroke ends the sound too, so it can't outlast the component; with
    /// no sound held this does nothing.
    /// </summary>
    protected override void OnDisabled() => StrokeEnded();

    private void StrokeBegan()
    {
        if (!SoundIsCurrentlyPlaying && _sauceHasBeenSelected)
            _soundId = this.PlayOwnSound("CosmicPizza_Ladle_Spread_Sauce");
    }

    private void StrokeEnded()
    {
        if (_soundId != null)
            Managers.SoundManager.StopSound(_soundId);
        _soundId = null;
    }
}
