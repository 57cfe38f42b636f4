/*
 * Tracks how much of a pizza is painted, and with which sauce, by noting the points near the
 * finger. The caller drives it through Step, with no finger while it is up; Step runs Check along
 * the stroke, and Check records the points and now and then spawns a splat. IsFinished and
 * PlacedSauces are worked out from those records, and Reset forgets them and destroys the splats.
 */
namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>Points all over the pizza that remember which sauce was painted across them last.</summary>
public sealed class CosmicPizzaSauceColliders
{
    private const int PointsThatMayStayBare = 10;
    private const int PointsOfASauce = 6;
    private const float SplatChance = 0.05f;
    private const float SplatScale = 40;

    /// <summary>
    /// Holds only painted points, one sauce for each: painting over a point replaces its sauce and
    /// leaves the count unchanged.
    /// </summary>
    private readonly Dictionary<Node, CosmicPizzaSauces.Type> _placedSauce = [];
    private readonly List<Node> _effects = [];
    private Vector3 _previousPosition;
    private bool _isChecking;
    private float _reminderTimer;

    public required CosmicPizza Pizza { get; set; }
    public required CosmicPizzaMonitor Monitor { get; set; }
    public required Camera Camera { get; set; }
    public required Node UndoButton { get; set; }

    /// <summary>Holds the points.</summary>
    public required Node CheckPoints { get; set; }
    public required Template RedSauceSplatEffect { get; set; }
    public required Template BlueSauceSplatEffect { get; set; }
    public required Template YellowSauceSplatEffect { get; set; }
    public required Template CandyCaneSauceSplatEffect { get; set; }

    /// <summary>How near the finger covers a point, in the world.</summary>
    public float Distance { get; set; } = 35;

    public IReadOnlyList<Node> Colliders => CheckPoints.Children;
    /// <summary>
    /// Counts points of all sauces together: of 60 points, 50 have to be painted.
    /// </summary>
    public bool IsFinished => Colliders.Count - _placedSauce.Count <= PointsThatMayStayBare;

    /// <summary>A mere splash does not count.</summary>
    public List<CosmicPizzaSauces.Type> PlacedSauces =>
        [.. _placedSauce.Values.GroupBy(sauce => sauce).Where(points => points.Count() >= PointsOfASauce)
            .Select(points => points.Key)];

    /// <summary>A finger has just come down on the pizza.</summary>
    public bool IsTouched => HasJustComeDown && KitchenView.Finger is { } finger
        && Camera.PointAt(finger, Colliders[0].Position.Z) is var point && Colliders.Any(collider => Covers(point, collider));

    private static bool HasJustComeDown => InputState.Current.Leading is { Phase: TouchPhase.Began };

    public void Reset()
    {
        _reminderTimer = 0;
        _placedSauce.Clear();
        // The splats hang on the pizza's node, so emptying the list alone would leave them there.
        _effects.ForEach(effect => effect.Destroy());
        _effects.Clear();
    }

    /// <summary>
    /// The idle count is not asked while a finger paints, and Step sets it back to 0 whenever there
    /// is one.
    /// </summary>
    public bool IsTimeToRemind(float seconds) =>
        Monitor.IsTimerActive && !_isChecking && IdleCount.IsDue(ref _reminderTimer, seconds);

    /// <param name="finger">where it is on the screen; none while it is up</param>
    public void Step(Vector2? finger, CosmicPizzaSauces.Type sauce)
    {
        if (finger is { } screen)
        {
            _reminderTimer = 0;
            // The depth of the first point serves for all of them, so there must be at least one.
            var point = Camera.PointAt(screen, Colliders[0].Position.Z);
            Check(point, sauce, maySplat: false);
            // A quick finger has crossed more than was seen of it.
            for (var tenth = 1; _isChecking && tenth < 10; tenth++)
                Check(Vector3.Lerp(_previousPosition, point, tenth / 10f), sauce, maySplat: tenth == 5);
            // Stored only after the steps between, which need the former position. On the first
            // touch _isChecking is still false, so no line is drawn from where the last stroke
            // ended.
            _previousPosition = point;
        }

        _isChecking = finger != null;
    }

    private void Check(Vector3 point, CosmicPizzaSauces.Type sauce, bool maySplat)
    {
        for (var i = Colliders.Count - 1; i >= 0; i--)
        {
            if (!Covers(point, Colliders[i]))
                continue;
            UndoButton.IsSwitchedOn = true;
            _placedSauce[Colliders[i]] = sauce;
            // Splats when allowed and either the finger has just come down or the chance exceeds
            // 0.95. The chance is drawn anew for each covered point, until one splat uses up the
            // permission.
            if (!maySplat || !HasJustComeDown && App.Current.Get<Chance>().Value <= 1 - SplatChance)
                continue;
            maySplat = false;
            Splat(point, sauce);
        }
    }

    /// <summary>
    /// Compares squares, which spares the root. A point exactly at Distance is not covered.
    /// </summary>
    private bool Covers(Vector3 point, Node collider) =>
        Vector2.DistanceSquared(collider.Position.AsVector2(), point.AsVector2()) < Distance * Distance;

    private void Splat(Vector3 point, CosmicPizzaSauces.Type sauce)
    {
        var template = sauce switch
        {
            CosmicPizzaSauces.Type.Yellow => YellowSauceSplatEffect,
            CosmicPizzaSauces.Type.Blue => BlueSauceSplatEffect,
            CosmicPizzaSauces.Type.CandyCane => CandyCaneSauceSplatEffect,
            _ => RedSauceSplatEffect,
        };
        // Splats that are already destroyed are dropped here, so the list does not grow with dead
        // ones between resets.
        _effects.RemoveAll(effect => effect.IsDestroyed);
        var splat = template.Spawn(Pizza.Node);
        splat.Position = point with { Z = Pizza.Node.Position.Z };
        splat.LocalScale = new(SplatScale, SplatScale, 1);
        _effects.Add(splat);
    }
}
