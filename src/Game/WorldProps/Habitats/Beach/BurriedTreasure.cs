/*
 * Plays one animation for each touch, chosen by _taps: 0 to 2 dig, 3 opens the chest on a random
 * find, and from 4 on touches do nothing.
 */
namespace Pelmora.WorldProps.Habitats.Beach;

/// <summary>A chest that comes out of the sand in three touches, and opens at the fourth.</summary>
public sealed class BurriedTreasure : Touchable
{
    private static readonly string[] Digging = ["chest_2", "chest_3", "chest_4"];
    private static readonly string[] Finds =
    [
        "chestOpen_bird", "chestOpen_fishSkel", "chestOpen_gold", "chestOpen_pearl", "chestOpen_rubbies",
    ];

    private int _taps;

    public required SkeletonUtil Anim { get; set; }

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        if (_taps > Digging.Length)
            return;

        Anim.PlayAnimation(_taps < Digging.Length ? Digging[_taps] : Chance.Pick(Finds), loop: false);
        if (Shake)
        {
            ShakeComponent?.Shake();
            Managers.SoundManager.PlaySound(ActivateSound, _taps, position: Node.Position);
        }

        // Raised last, so that the animation and the sound of one touch go by the same number.
        _taps++;
    }
}
