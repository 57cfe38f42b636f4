using Pelmora.Engine.Animation;

namespace Pelmora.Startup;

/// <summary>
/// Friends who come out one after another to greet the child, and then do something now and again, or when touched.
/// </summary>
public sealed class TitleCharacters : Component
{
    private static readonly string[] Greetings = ["Wave", "Jump", "Surprised"];

    /// <summary>Each stands in a node of its own, which also holds the shadow.</summary>
    public IReadOnlyList<Animator> Friends { get; set; } = [];

    public required Camera Camera { get; set; }
    public required SoundId Voice { get; set; }

    protected override void OnEnabled()
    {
        Listen(Managers.InputManager.Downs, Answer);
        Run(Greet());
    }

    /// <summary>The nearest one feels meant, however far off the touch is.</summary>
    private void Answer(Vector2 position)
    {
        Friends.MinBy(friend => MathF.Abs(Camera.WorldToScreen(friend.Node.Position).X - position.X))?.SetTrigger("Jump");
        Managers.SoundManager.PlaySound(Voice);
    }

    private IEnumerator<Step> Greet()
    {
        foreach (var friend in Friends)
            friend.Node.Parent!.LocalScale = Vector3.Zero;
        foreach (var friend in Friends)
        {
            Tween.ScaleTo(friend.Node.Parent, 1, 0.4f, EaseType.EaseOutBack);
            friend.SetTrigger("Wave");
            yield return Step.Seconds(0.15f);
        }

        var chance = Chance;
        while (true)
        {
            yield return Step.Seconds(chance.Range(2f, 4f));
            chance.Pick(Friends).SetTrigger(chance.Pick(Greetings));
        }
    }
}
