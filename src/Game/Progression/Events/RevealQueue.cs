namespace Pelmora.Progression.Events;

/// <summary>The event on which things that were earned show themselves.</summary>
public interface IRevealStage
{
    /// <summary>Lies over everything meanwhile.</summary>
    Node RewardPopup { get; }

    /// <summary>Behind what shows itself.</summary>
    Node RewardEffect { get; }

    /// <summary>Where it has landed.</summary>
    Node RewardPlacedEffect { get; }

    void PlayVO(SoundId sound);
}

/// <summary>
/// What was earned since the last visit shows itself, one thing after the other. The child has it all from the start, so that
/// nothing is lost when the game ends in between.
/// </summary>
public sealed class RevealQueue<T>(T dialog, string eventId) where T : DialogController, IRevealStage
{
    private const float FirstDelaySeconds = 1.5f;

    /// <summary>Those still to be shown, the current one first.</summary>
    private readonly List<EventReveal> _reveals = [];

    /// <summary>The next one is about to show itself.</summary>
    public Action<EventReveal>? Coming { get; init; }
    public Action? Ended { get; init; }

    public void Add(EventReveal reveal) => _reveals.Add(reveal);
    public void Play() => Await(FirstDelaySeconds);

    /// <summary>The child has touched what shows itself.</summary>
    public void Advance()
    {
        if (_reveals is not [{ CanClose: true } shown, ..])
            return;
        dialog.RewardEffect.IsSwitchedOn = dialog.RewardPlacedEffect.IsSwitchedOn = false;
        shown.Close(dialog, Land);
        if (shown.EventRewards is { } day)
        {
            SaveUtil.Events.ReceiveReward(day.KeyIn(eventId));
            EventManager.Save();
        }

        _reveals.Remove(shown);
    }

    private void Await(float delay)
    {
        if (_reveals is [var next, ..])
            Coming?.Invoke(next);
        dialog.Tween.Wait(delay, OpenNext, "delay");
    }

    private void OpenNext()
    {
        if (_reveals is not [var next, ..])
        {
            dialog.RewardPopup.IsSwitchedOn = false;
            Ended?.Invoke();
            return;
        }

        dialog.RewardEffect.IsSwitchedOn = !next.IsFinal;
        next.Open(dialog, dialog.PlayVO);
    }

    private void Land(Vector3 place)
    {
        Managers.SoundManager.PlaySound("General_Button_Press");
        Await(0);
        dialog.RewardPlacedEffect.Position = place with { Z = dialog.RewardPlacedEffect.Position.Z };
        dialog.RewardPlacedEffect.IsSwitchedOn = true;
    }
}
