namespace Pelmora.WorldProps.Space;

/// <summary>A lamp of a lift. With a trigger, it also shines while the collider of one name is in there.</summary>
public sealed class SpacePlatformLight : Component, ITriggerEnter, ITriggerExit
{
    public Drawable? MeshRenderer { get; set; }
    public Color OnColor { get; set; } = Color.White;
    public Color OffColor { get; set; } = Color.White;

    /// <summary>Shown while it is on.</summary>
    public Node? Effect { get; set; }
    public string TriggerName { get; set; } = "";
    public SoundId LightSound { get; set; }

    public void TurnOn(bool isOn)
    {
        MeshRenderer?.Color = isOn ? OnColor : OffColor;
        Effect?.IsSwitchedOn = isOn;
        if (isOn)
            this.PlayHere(LightSound);
    }

    public void OnTriggerEnter(Collider other)
    {
        if (other.Node.Name == TriggerName)
            TurnOn(true);
    }

    public void OnTriggerExit(Collider other)
    {
        if (other.Node.Name == TriggerName)
            TurnOn(false);
    }

    // Before it is told who is in its trigger already.
    protected override void OnCreated() => TurnOn(false);
}
