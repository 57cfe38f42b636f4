using Pelmora.Engine.Animation;

namespace Pelmora.Presentation;

/// <summary>Names a thing that tutorials can point at. Several may share a name.</summary>
public sealed class TutorialMarker : Component
{
    public string Id { get; set; } = "";

    /// <summary>The thing answers a touch at once, and not only when the line that asks for it is over.</summary>
    public bool AnswersAtOnce { get; set; }

    /// <summary>On a node around the thing, which it lets breathe as long as the child is asked to touch it.</summary>
    public ClipPlayer? Breath { get; set; }

    /// <summary>It shines meanwhile. The hand alone is gone every other moment.</summary>
    public Node? Light { get; set; }

    public void Invite(bool isAskedFor)
    {
        Light?.IsSwitchedOn = isAskedFor;
        if (isAskedFor)
        {
            Breath?.Play();
            return;
        }

        Breath?.Stop();
        Breath?.Time = 0;
    }
}
