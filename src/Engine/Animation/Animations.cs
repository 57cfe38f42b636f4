using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Animation;

/// <summary>A component that moves on in the animation stage of every step.</summary>
internal interface IAnimated
{
    void Animate(float seconds);
}

/// <summary>Moves everything that is animated, in the order in which it was switched on.</summary>
internal sealed class Animations
{
    private readonly List<IAnimated?> _running = [];

    public Animations() => App.Current.During(Stage.Animation, Step);

    public static Animations Current => App.Current.Get<Animations>();

    public void Add(IAnimated animated) => _running.Add(animated);

    public void Remove(IAnimated animated)
    {
        // Leaves a gap, because this may be called in the middle of a step.
        var at = _running.IndexOf(animated);
        if (at >= 0)
            _running[at] = null;
    }

    private void Step()
    {
        var seconds = App.Current.Clock.DeltaSeconds;
        // What is switched on during the step shows its first pose at once.
        for (var i = 0; i < _running.Count; i++)
        {
            var animated = _running[i];
            // It leaves at the end of the frame in which it was destroyed.
            if (animated is Component { IsDestroyed: true })
                continue;
            try
            {
                animated?.Animate(seconds);
            }
            catch (Exception exception)
            {
                App.Current.Fail((Component)animated!, exception);
            }
        }

        _running.RemoveAll(static animated => animated == null);
    }
}
