namespace Pelmora.Presentation.Audio;

/// <summary>Who speaks to the child.</summary>
public enum TutorialCharacter
{
    NONE,
    BLUE,
    PINK,
}
