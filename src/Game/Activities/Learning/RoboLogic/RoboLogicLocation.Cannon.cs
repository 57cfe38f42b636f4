/*
 * Fires balls at the press of a button and tells them what they meet. OnDown shows the pressed
 * button, OnUp starts the cannon's animation, and the animation calls OnCannonFired, which puts
 * the ball on the board. The ball can then ask for the first place to go to, for what lies at a
 * place, and for a splat in its colour. Balls and splats come from two pools that the rest of the
 * class empties between boards.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>The cannon, its balls and their paint.</summary>
public sealed partial class RoboLogicLocation
{
    // Each splat lies over the earlier ones, and all of them under the slots.
    private const int LowestSplatOrder = -100;
    private const int HighestSplatOrder = -11;
    private const int TargetSplatOrder = 2;
    private const float SplatScatter = 0.3f;
    private const float SplatTurnDegrees = 45;

    private readonly SpawnPool _ballsSpawnPool = new();
    private readonly SpawnPool _ballSplatFXSpawnPool = new();
    /// <summary>
    /// False from the trigger of the animation until its shot, so that taps in between start no
    /// second one; PlayGame sets it too, for a new board.
    /// </summary>
    private bool _canFireCannon = true;
    private int _splatFXLayerOrder = LowestSplatOrder;

    /// <summary>Stands one cell to the left of the grid.</summary>
    public required Node Cannon { get; set; }

    /// <summary>Its shot calls <see cref="OnCannonFired"/>.</summary>
    public required Animator CannonAnimator { get; set; }
    public required Collider CannonCollider { get; set; }
    public required Sprite CannonButtonUp { get; set; }
    public required Sprite CannonButtonDown { get; set; }
    public required Node CannonFirePos { get; set; }

    /// <summary>For a puff that is not to come from where the ball starts.</summary>
    public Node? CannonFireFXPos { get; set; }
    public Template? CannonFireFX { get; set; }

    public required Template BallPrefab { get; set; }
    public IReadOnlyList<RoboLogicBallColorSetting> BallColors { get; set; } = [];
    public Template? BallSplatFX { get; set; }
    public Template? BallSplatTargetFX { get; set; }

    /// <summary>Covers the cell to the right of the grid, and no other.</summary>
    public required Collider TargetCollider { get; set; }
    public required Node TargetHitPos { get; set; }

    public void OnCannonFired()
    {
        // Comes before the check, so that a shot that falls after the board is solved brings no
        // ball but still readies the cannon.
        _canFireCannon = true;
        if (!IsPlaying || _ballsSpawnPool.Spawn(BallPrefab)?.Find<RoboLogicBall>() is not { } ball)
            return;
        // The board may still be sliding in.
        ball.Node.SetParent(Board);
        ball.Node.Position = CannonFirePos.Position;
        ball.Setup(this);
        SpawnEffect(CannonFireFX, (CannonFireFXPos ?? CannonFirePos).Position);
    }

    public void DespawnBall(RoboLogicBall ball) => _ballsSpawnPool.Despawn(ball.Node);

    public Vector3 GetFirstTilePosition()
    {
        // The cannon stands in the start row, one cell before column 0, so one spacing to the
        // right is the first cell of the path. Without a placed tile there, this computed place is
        // the answer.
        var place = Cannon.Position + Vector3.UnitX * GridSpacing.X;
        return CheckPosition(place).Tile?.Node.Position ?? place;
    }

    /// <summary>What a ball finds that lands there.</summary>
    public (RoboLogicInputTile? Tile, bool IsTarget) CheckPosition(Vector3 place)
    {
        var onScreen = EnvCamera.WorldToScreen(place).AsVector2();
        // A placed tile wins over the target, whose collider is only tested when there is none. An
        // empty slot and a place off the grid both give no tile.
        return SlotAt(onScreen)?.Tile is { State: RoboLogicInputTileState.Placed } tile
            ? (tile, false)
            : (null, EnvCamera.CheckRay<Collider>(onScreen) == TargetCollider);
    }

    /// <summary>
    /// A colour without a setting comes out red.
    /// </summary>
    public Color GetBallColor(RoboLogicBallColor color) =>
        BallColors.FirstOrDefault(setting => setting.BallColor == color)?.Color ?? new(1, 0, 0);

    public void SpawnBallSplatFX(Vector3 place, RoboLogicBallColor color, bool onTarget)
    {
        if ((onTarget ? BallSplatTargetFX : BallSplatFX) is not { } template
            || _ballSplatFXSpawnPool.Spawn(template)?.Find<RoboLogicBallSplatFX>() is not { } splat)
            return;
        splat.Node.SetParent(Board);
        splat.Node.Position = place;
        // A miss is shifted by up to 0.3 along each axis and turned by up to 45 degrees, so that
        // repeated ones don't cover each other exactly; a hit stays just where it was asked for.
        if (!onTarget)
        {
            splat.Node.Position += new Vector3(Chance.Range(-SplatScatter, SplatScatter),
                Chance.Range(-SplatScatter, SplatScatter), 0);
            splat.Node.LocalAngles = new(0, 0, Chance.Range(-SplatTurnDegrees, SplatTurnDegrees));
        }

        splat.SetColor(GetBallColor(color));
        splat.SetSpriteOrder(onTarget ? TargetSplatOrder : NextSplatOrder());
        splat.Setup(_ballSplatFXSpawnPool);
        splat.Node.FindAll<Particles>().ForEach(drops => drops.Play());
    }

    private int NextSplatOrder()
    {
        // Runs from -100 up to -11 and then starts again, which gives 90 orders; the 91st splat
        // gets -100 and lies under those that are still there.
        var order = _splatFXLayerOrder;
        _splatFXLayerOrder = order < HighestSplatOrder ? order + 1 : LowestSplatOrder;
        return order;
    }

    private bool IsOnCannon(Vector2 position) => IsPlaying && EnvCamera.CheckRay<Collider>(position) == CannonCollider;

    private void OnDown(Vector2 position)
    {
        if (!IsOnCannon(position))
            return;
        ShowButton(isPressed: true);
        Managers.SoundManager.PlaySound("RoboLogic_LaunchButton");
    }

    private void OnUp(Vector2 position)
    {
        // Also for a finger that has slid off it.
        ShowButton(isPressed: false);
        // Letting go elsewhere shoots nothing: the finger has to be over the cannon when it is
        // lifted, as it had to be when the button went down.
        if (!IsOnCannon(position))
            return;
        FireCannon();
        if (Managers.OnboardingManager.IsPlaying)
            Hints.Complete(RoboLogicOnboardingStep.Tap);
    }

    private void ShowButton(bool isPressed) => (CannonButtonUp.Enabled, CannonButtonDown.Enabled) = (!isPressed, isPressed);

    private void FireCannon()
    {
        if (!_canFireCannon)
            return;
        _canFireCannon = false;
        CannonAnimator.SetTrigger("Fire");
        Managers.SoundManager.PlaySound("RoboLogic_Launch");
    }
}
