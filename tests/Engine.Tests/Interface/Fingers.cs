using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Interface;

/// <summary>Touches interfaces as a child would. Places are canvas units from the middle of the screen.</summary>
internal static class Fingers
{
    public static Node ShowCanvas(this HeadlessApp app, string inside, string settings = "")
    {
        app.Write("Test.xml", $"<Node><Canvas {settings} />{inside}</Node>");
        var canvas = app.Spawn("Test");
        app.Step();
        return canvas;
    }

    public static void Put(this HeadlessApp app, TouchPhase phase, float x, float y, int finger = 0)
    {
        InputState.Current.Feed(finger, phase, App.Current.Get<Screen>().Size / 2 + new Vector2(x, y));
        app.Step();
    }

    public static void Tap(this HeadlessApp app, float x, float y)
    {
        app.Put(TouchPhase.Began, x, y);
        app.Put(TouchPhase.Ended, x, y);
    }

    /// <summary>
    /// Goes from point to point in steps of a tenth and stays on the screen. The first step tells that it is a drag.
    /// </summary>
    public static void Drag(this HeadlessApp app, Vector2 from, params Vector2[] over)
    {
        app.Put(TouchPhase.Began, from.X, from.Y);
        foreach (var to in over)
        {
            for (var i = 1; i <= 10; i++)
                app.Put(TouchPhase.Moved, float.Lerp(from.X, to.X, i / 10f), float.Lerp(from.Y, to.Y, i / 10f));
            from = to;
        }
    }

    public static float Round(this float value) => MathF.Round(value, 2);
}
