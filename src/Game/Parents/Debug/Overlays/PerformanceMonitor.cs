using System.Globalization;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug.Overlays;

/// <summary>
/// Tells in a corner how quickly the game draws and how much memory it uses. It stands in the core scene, switched off.
/// </summary>
public sealed class PerformanceMonitor : Component
{
    private const float SecondsBetween = 0.5f;
    private const double BytesInMegabyte = 1024 * 1024;

    private float _ticker = SecondsBetween;

    public required Text Figures { get; set; }

    public static bool IsShown
    {
        get => Current is { Node.IsSwitchedOn: true };
        set => Current?.Node.IsSwitchedOn = value;
    }

    private static PerformanceMonitor? Current =>
        SceneTree.Current.FindAll<PerformanceMonitor>(evenInactive: true).FirstOrDefault();

    protected override void Update()
    {
        _ticker += Clock.UnscaledDeltaSeconds;
        if (_ticker < SecondsBetween)
            return;
        _ticker = 0;
        var megabytes = GC.GetTotalMemory(forceFullCollection: false) / BytesInMegabyte;
        Figures.Content = string.Create(CultureInfo.InvariantCulture, $"{FrameRate.Current.PerSecond:0} fps, {megabytes:0} MB");
    }
}
