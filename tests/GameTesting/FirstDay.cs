namespace Pelmora.Testing;

/// <summary>For games that begin after a child's first steps.</summary>
public static class FirstDay
{
    /// <summary>The tutorials that every child is led through count as seen, so dust is earned. The game must have come up.</summary>
    public static void Skip() => TutorialManager.SkipForcedTutorials();
}
