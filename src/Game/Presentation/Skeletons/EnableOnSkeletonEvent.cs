namespace Pelmora.Presentation.Skeletons;

/// <summary>Shows and hides its node when the movement of some figure comes to an event.</summary>
public sealed class EnableOnSkeletonEvent : Component
{
    public bool StartEnabled { get; set; }
    public string EnableEvent { get; set; } = "";
    public string DisableEvent { get; set; } = "";

    protected override void OnStart()
    {
        // A hidden node must hear when it is to come back, so this lasts as long as the node.
        Listen(SignalType.SkeletonEvent, Hear);
        if (!StartEnabled)
            Node.IsSwitchedOn = false;
    }

    private void Hear(string happened)
    {
        if (happened == EnableEvent)
            Node.IsSwitchedOn = true;
        else if (happened == DisableEvent)
            Node.IsSwitchedOn = false;
    }
}
