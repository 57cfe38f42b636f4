namespace Pelmora.Presentation;

/// <summary>The clock of a child that does nothing. Hints and reminders ask it, and measure no touches of their own.</summary>
public sealed class Rest
{
    /// <summary>Who carries a thing also stops to think. A finger that lies still for longer only holds the screen.</summary>
    private const double SecondsToThink = 3;

    private double _touchedAt;
    private double _toldAt;

    public Rest()
    {
        App.Current.Get<InputState>();
        App.Current.During(Stage.Input, Look);
    }

    public static Rest Current => App.Current.Get<Rest>();

    /// <summary>A finger does something.</summary>
    public static bool IsFingerBusy
    {
        get
        {
            var touches = InputState.Current.Touches;
            for (var i = 0; i < touches.Count; i++)
            {
                if (touches[i].StillSeconds < SecondsToThink)
                    return true;
            }

            return false;
        }
    }

    private static double Now => App.Current.Clock.Seconds;

    /// <summary>For how long no finger has done anything.</summary>
    /// <param name="since">the game's seconds from which on it counts</param>
    public double Seconds(double since = 0) => Now - Math.Max(_touchedAt, since);

    /// <summary>For how long nothing was said or asked.</summary>
    public double UntoldSeconds(double since) => Now - Math.Max(_toldAt, since);

    /// <summary>For how long there was neither.</summary>
    public double SilentSeconds(double since) => Math.Min(Seconds(since), Now - _toldAt);

    private void Look()
    {
        if (IsFingerBusy)
            _touchedAt = Now;
        if (Managers.SoundManager is { IsSpeaking: true } or { IsAsking: true })
            _toldAt = Now;
    }
}
