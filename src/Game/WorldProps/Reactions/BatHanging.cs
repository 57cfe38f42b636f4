using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Reactions;

/// <summary>A sleeping bat that puts up with a few touches, and then flies away.</summary>
public sealed class BatHanging : Touchable
{
    public int TapsMinimum { get; set; }

    /// <summary>One more than the highest number of taps.</summary>
    public int TapsMaximum { get; set; } = 3;

    /// <summary>-1 when it has flown.</summary>
    public int TapsBeforeDrop { get; private set; }

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        base.Touch(position, hitPoint);
        if (TapsBeforeDrop < 0)
            return;
        if (TapsBeforeDrop-- > 0)
        {
            PlayAnimation("Bounce");
            Managers.SoundManager.PlaySound("Cave_Bat_Keep_Hanging");
        }
        else
        {
            PlayAnimation("Drop");
            Managers.SoundManager.PlaySound("Cave_Bat_Flies_Away");
        }
    }

    public void PlayAnimation(string trigger) => Node.Get<Animator>().SetTrigger(trigger);

    protected override void OnStart()
    {
        base.OnStart();
        TapsBeforeDrop = Chance.Range(TapsMinimum, TapsMaximum);
    }
}
