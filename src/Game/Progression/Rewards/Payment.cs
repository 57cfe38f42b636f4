namespace Pelmora.Progression.Rewards;

/// <summary>Dust on its way into the meter. Whoever has paid it hears back once.</summary>
internal sealed class Payment(int amount, CreativityFillComplete? endAction)
{
    private CreativityFillComplete? _endAction = endAction;

    public int Amount => amount;
    public bool IsTaken { get; set; }

    public void Tell(CreativityFillReturnType outcome)
    {
        (var action, _endAction) = (_endAction, null);
        action?.Invoke(outcome);
    }
}
