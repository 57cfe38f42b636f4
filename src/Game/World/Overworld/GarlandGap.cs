namespace Pelmora.World.Overworld;

/// <summary>Belongs to a string that hangs in the street itself: above it, the season's garland leaves a gap.</summary>
public sealed class GarlandGap : Component
{
    public static IEnumerable<Vector3> Places => App.Current.Get<Gaps>().Shown.Select(gap => gap.Node.Position);

    protected override void OnEnabled() => App.Current.Get<Gaps>().Shown.Add(this);
    protected override void OnDisabled() => App.Current.Get<Gaps>().Shown.Remove(this);

    private sealed class Gaps
    {
        public List<GarlandGap> Shown { get; } = [];
    }
}
