using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities;

/// <summary>
/// Beside the button itself: it leaves a station for good. Whoever drums on it goes no farther than to the next one, which may
/// have it from the start.
/// </summary>
public sealed class LeavesStation : Component, ILeadsBack
{
    float ILeadsBack.RestSeconds => 1;
}
