namespace Pelmora.Presentation;

/// <summary>Names a thing that tutorials can point at, or switch on and off. Several may share a name.</summary>
public sealed class TutorialMarker : Component
{
    public string Id { get; set; } = "";
}
