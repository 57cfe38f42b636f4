namespace Pelmora.World;

/// <summary>Gives the scene the light of the hour. The gradients run from midnight over noon to midnight.</summary>
public sealed class Daylight : Component
{
    private const string HighColor = "_HighColor";
    private const string LowColor = "_LowColor";
    private const string GlowColor = "_GlowColor";

    public required Light Sun { get; set; }
    public required Surroundings Surroundings { get; set; }
    public required Backdrop Sky { get; set; }

    public Gradient HighSky { get; set; } = Gradient.White;
    public Gradient LowSky { get; set; } = Gradient.White;
    public Gradient SkyGlow { get; set; } = Gradient.White;
    public Gradient SunColor { get; set; } = Gradient.White;
    public Gradient SkyLight { get; set; } = Gradient.White;
    public Gradient GroundLight { get; set; } = Gradient.White;
    public Gradient Haze { get; set; } = Gradient.White;

    /// <summary>There as long as the sun shines.</summary>
    public IReadOnlyList<Node> ByDay { get; set; } = [];

    /// <summary>There from dusk to dawn, such as lamps and fireflies.</summary>
    public IReadOnlyList<Node> ByDark { get; set; } = [];

    // In hours.
    public float Dawn { get; set; } = 7;
    public float Dusk { get; set; } = 18;

    /// <summary>When pets go to bed and get up.</summary>
    public float Bedtime { get; set; } = 20.5f;
    public float Morning { get; set; } = 6;

    public bool IsNight => Hour >= Bedtime || Hour < Morning;
    public bool IsDark => Hour >= Dusk || Hour < Dawn;

    private static float Hour => (float)Managers.TimeManager.LocalNow.TimeOfDay.TotalHours;

    protected override void OnEnabled()
    {
        Sky.Material = Sky.Material?.Copy();
        Run(FollowTheClock());
    }

    private IEnumerator<Step> FollowTheClock()
    {
        while (true)
        {
            Show(Hour / 24);
            yield return Step.Seconds(1);
        }
    }

    /// <param name="day">how much of the day is over, from 0 to 1</param>
    private void Show(float day)
    {
        Sky.Material?.Set(HighColor, HighSky.At(day));
        Sky.Material?.Set(LowColor, LowSky.At(day));
        Sky.Material?.Set(GlowColor, SkyGlow.At(day));
        Sun.Color = SunColor.At(day);
        Surroundings.SkyColor = SkyLight.At(day);
        Surroundings.GroundColor = GroundLight.At(day);
        Surroundings.HazeColor = Haze.At(day);

        foreach (var node in ByDay)
            node.IsSwitchedOn = !IsDark;
        foreach (var node in ByDark)
            node.IsSwitchedOn = IsDark;
    }
}
