/*
 * Steps a toy through numbered states, from 0 to Count - 1, with None for no state. Taps, saved
 * settings and the start all go through Change, which stores the number before the subclass shows
 * it. A valid saved number that arrives before OnStart keeps StartItem from replacing it.
 */
using System.Globalization;

namespace Pelmora.WorldProps.Habitats.Toys;

/// <summary>A toy that is in one of several states, which its habitat remembers by number.</summary>
public abstract class CyclingTouchable : Touchable
{
    protected const int None = -1;

    private bool _isRestored;

    public int StartItem { get; set; }
    public int CurrentItem { get; private set; } = None;

    protected abstract int Count { get; }

    /// <summary>What follows the last one.</summary>
    protected virtual int AfterLast => 0;

    /// <summary>
    /// With a Count of 3, None (-1) leads to 0, 1 leads to 2, and 2 leads to AfterLast.
    /// </summary>
    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type) =>
        Change(CurrentItem + 1 < Count ? CurrentItem + 1 : AfterLast);

    public override HabitatTouchableData GetTouchableData() =>
        new() { Tag = Tag, Setting = CurrentItem.ToString(CultureInfo.InvariantCulture) };

    public override void ApplySaveSettings(string setting)
    {
        if (Utils.StringToInt(setting) is >= 0 and var item && item < Count)
        {
            Change(item);
            _isRestored = true;
        }
    }

    protected abstract void Show(int item);

    protected override void OnStart()
    {
        if (!_isRestored)
            Change(StartItem >= 0 && StartItem < Count ? StartItem : None);
        base.OnStart();
    }

    private void Change(int item) => Show(CurrentItem = item);
}
