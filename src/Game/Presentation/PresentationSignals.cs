namespace Pelmora.Presentation;

/// <summary>What can be heard of figures that move and speak.</summary>
public static class PresentationSignals
{
    extension(SignalType)
    {
        /// <summary>The name of the event in the animation.</summary>
        public static SignalType<string> SkeletonEvent => new();

        /// <summary>Whether the speaker is shown.</summary>
        public static SignalType<bool> VODialogStateChange => new();
    }
}
