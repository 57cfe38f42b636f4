using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Reactions;

/// <summary>At a touch its light looks up, looks down or goes out; and when it is out, it comes on again.</summary>
public sealed class Lighthouse : Touchable
{
    private const int On = 0;
    private const int Off = 1;

    private static readonly string[] Triggers = ["On", "Off", "LookUp", "LookDown"];

    private int _selectedTrigger = On;

    public static int SelectTrigger(int last) => last == Off ? On : Chance.Range(Off, Triggers.Length);

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        base.Touch(position, hitPoint);
        _selectedTrigger = SelectTrigger(_selectedTrigger);
        Node.Get<Animator>().SetTrigger(Triggers[_selectedTrigger]);
    }
}
