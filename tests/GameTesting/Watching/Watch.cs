namespace Pelmora.Testing.Watching;

/// <summary>
/// Looks on while somebody plays, and ends the play with a <see cref="BrokenRuleException"/> when something happens that no
/// child should see.
/// </summary>
public sealed class Watch(TouchDiary diary)
{
    private readonly Rule[] _rules = All(diary);
    private long _steps;

    /// <summary>After each step of the game.</summary>
    public void Look()
    {
        _steps++;
        foreach (var rule in _rules)
        {
            if (_steps % rule.StepsBetweenLooks == 0 && rule.FindBreach() is { } breach)
                throw new BrokenRuleException(rule.GetType().Name, breach, diary);
        }
    }

    private static Rule[] All(TouchDiary diary) =>
    [
        new OneVoiceAtATime(),
        new OneHintAtATime(),
        new HandsStayInView(),
        new QuestionsStayInFront(diary),
        new TouchesAreAnswered(),
        new ThingsStayInReach(),
        new GamesPay(),
        new HelpComesAgain(),
        new ListeningEnds(),
        new NothingIsLost(diary),
    ];
}

/// <summary>Something that holds in all play.</summary>
public abstract class Rule
{
    /// <summary>Looks cost time: most faults stay for a while.</summary>
    public virtual int StepsBetweenLooks => 60;

    /// <summary>What is wrong now, or nothing.</summary>
    public abstract string? FindBreach();
}

/// <summary>The play went on as it must not. It can go on after that.</summary>
public sealed class BrokenRuleException(string rule, string breach, TouchDiary diary) : Exception($"{rule}: {breach}\n{diary}")
{
    public string Breach => $"{rule}: {breach}";
}
