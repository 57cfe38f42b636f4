/*
 * Lays out the prizes in a scroll view and moves it from end to end while nobody touches it. SetUp
 * comes first and leaves the first display hidden; ShowFirst reveals it and starts the timer, and
 * until then Update does nothing. Update then compares the scroll position with the one it left
 * last, to tell the child's scrolling from its own.
 */
namespace Pelmora.Progression.Rewards;

/// <summary>Several prizes side by side. The row wanders to and fro by itself while the child leaves it alone.</summary>
public sealed class RewardRow : Component
{
    private const float NotBegun = -100;
    private const float SlowestDirection = 0.01f;

    private readonly List<Node> _items = [];
    private Node? _firstDisplay;
    private float _idleAutoScrollTimer = NotBegun;
    private float _idleScrollDirection = SlowestDirection;
    private float _idleScrollPosition;

    public required ScrollView ScrollView { get; set; }
    public required Node Content { get; set; }
    public required Template ItemTemplate { get; set; }

    /// <summary>The first stays hidden until it has risen from the chest.</summary>
    /// <param name="makeDisplay">puts the display of a prize under a node</param>
    public void SetUp(IReadOnlyList<Reward> rewards, Func<Reward, Node, BaseReward?> makeDisplay)
    {
        Node.IsSwitchedOn = true;
        foreach (var reward in rewards)
        {
            _items.Add(ItemTemplate.Spawn(Content));
            var display = makeDisplay(reward, _items[^1])?.Node;
            if (_items.Count == 1)
                _firstDisplay = display;
            display?.IsSwitchedOn = _items.Count > 1;
        }

        ScrollView.Position = Vector2.Zero;
    }

    public void ShowFirst()
    {
        _firstDisplay?.IsSwitchedOn = true;
        (_idleAutoScrollTimer, _idleScrollPosition) = (1, ScrollView.Position.X);
    }

    protected override void Update()
    {
        if (_idleAutoScrollTimer == NotBegun)
            return;
        var seconds = Clock.DeltaSeconds;
        if (_idleAutoScrollTimer > 0)
            _idleAutoScrollTimer -= seconds;

        // A change that Update did not make itself is the child's: the row rests five seconds,
        // then goes on slowly the same way.
        var moved = ScrollView.Position.X - _idleScrollPosition;
        if (MathF.Abs(moved) > 0.00001f)
            (_idleAutoScrollTimer, _idleScrollDirection, _idleScrollPosition) =
                (5, MathF.CopySign(SlowestDirection, moved), ScrollView.Position.X);
        if (_idleAutoScrollTimer > 0)
            return;

        // At full speed four prizes move 0.05 a second, so one crossing takes about twenty
        // seconds.
        var position = _idleScrollPosition + _idleScrollDirection * seconds * 0.2f / _items.Count;
        // Past either end the push turns against the movement, so the row slows and swings back
        // over about two seconds.
        var push = position > 1 ? -seconds : position < 0 ? seconds : MathF.CopySign(seconds, _idleScrollDirection);
        _idleScrollDirection = Math.Clamp(_idleScrollDirection + push, -1, 1);
        ScrollView.Position = ScrollView.Position with { X = position };
        // Read back from the view, or a value it had altered would pass for the child's scrolling.
        _idleScrollPosition = ScrollView.Position.X;
    }
}
