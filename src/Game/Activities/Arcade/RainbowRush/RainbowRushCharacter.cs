using Pelmora.Activities.Arcade.RainbowRush.Contents;
using Pelmora.Activities.Arcade.RainbowRush.Meter;
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Arcade.RainbowRush;

/// <summary>
/// The pet on the slide. Its node goes along the middle of the pipe, and the pet hangs below on the surface: leaning takes it up
/// the side. This file holds a run from its countdown to its end.
/// </summary>
public sealed partial class RainbowRushCharacter : Component, ITriggerEnter, ITriggerExit
{
    private const string HitWallKey = "rainbow_rush_hit_wall";
    private const string RainbowKey = "rainbow_rush_rainbow_rush_mode";
    private const int MostTimesToTell = 3;
    private const int Tricks = 4;
    private const float IntroSeconds = 2.9f;
    private const float WallSeconds = 2;
    private const float SecondsAtRest = 5;
    private const float StartSpeed = 0.1f;

    /// <summary>What the paint is deeper by, down on the helmet.</summary>
    private static readonly Color Shade = new(0.8f, 0.7f, 0.88f);

    private readonly List<Material> _colorMaterials = [];
    private RainbowRushSimpleColorName _color = RainbowRushSimpleColorName.White;
    private int _currentTrick;
    private float _modifiedSpeed;
    private float _slowDelay;
    private float _pauseTimer;
    private float _endTimer = SecondsAtRest;
    private bool _isStopping;
    private bool _isJumping;
    private bool _hasSentQuestActivityCompletionSignal;

    public required RainbowRushCamera Camera { get; set; }

    /// <summary>How the pet moves while it slides.</summary>
    public required StateMachine SlideAnimator { get; set; }

    /// <summary>Stands here until the child's own pet takes its place.</summary>
    public required PetBase PetBase { get; set; }
    public required Character Pet { get; set; }
    public required Node PetScaler { get; set; }
    public required Node PetContainer { get; set; }

    /// <summary>In units a second, when nothing is in the way.</summary>
    public float Speed { get; set; } = 1;
    public required RainbowRushFillMeter FillMeter { get; set; }
    public required Node RainbowEffects { get; set; }
    public required Node Shadow { get; set; }

    public RainbowRushSlide? Slide { private get; set; }
    public Action? OnEndRunCallback { get; set; }
    public PetDefinition? Rider { get; private set; }
    public float CurrentSpeed { get; private set; }

    /// <summary>The place of the pet itself.</summary>
    public Vector3 Position => PetScaler.Position;

    public bool RainbowModeIsActive { set => RainbowEffects.IsSwitchedOn = value; }

    private Animator? Moves => Pet.AnimationController.GetAnimator();

    /// <summary>
    /// Brings the pet of the child, dressed for the ride. Without an id, or when that pet is gone, another one comes.
    /// </summary>
    public void Initialize(string petId)
    {
        var builder = Managers.PetBuilder;
        Rider = builder.GetUserPet(petId) ?? builder.PetsList.FirstOrDefault();
        if (builder.InstantiatePet(Rider, PetScaler)?.Find<PetBase>() is { } body)
        {
            PetBase.Node.Destroy();
            (PetBase, Pet) = (body, body.Node.Get<Character>());
        }

        Dress(PetBase);
        _currentTrick = Chance.Range(0, Tricks);
    }

    /// <summary>Begins a run on a fresh track.</summary>
    public void Reset()
    {
        IsFalling = false;
        (_isDragging, _isStopping, _isJumping, _hasSentQuestActivityCompletionSignal) = (false, false, false, false);
        (_endTimer, _fallTimer, _slowDelay) = (SecondsAtRest, 0, 0);
        CurrentSpeed = StartSpeed * Speed;
        _catchUp = Vector3.Zero;
        Node.Position = _position = _previousPosition = Slide!.GetNextPosition(StartSpeed * Speed);
        FillMeter.Reset();
        Camera.Enabled = true;
        (_petRotation, _petCurrentRotation) = (Vector3.Zero, Vector3.Zero);
        PetContainer.LocalRotation = Quaternion.Identity;
        PetContainer.LocalPosition = Vector3.Zero;
        Camera.Reset();
        SetColor(RainbowRushSimpleColorName.White);
        PlayIntro();
        Moves?.SetBool("CanSlide", true);
    }

    public void SetColor(RainbowRushSimpleColorName color)
    {
        _color = color;
        _colorMaterials.ForEach(Paint);
    }

    /// <summary>Gives a material the paint of the ride.</summary>
    public void Paint(Material material)
    {
        var paint = _color.GetPaint();
        material.Set("_Color", paint);
        material.Set("_LowColor", paint * Shade);
    }

    /// <param name="paint">for the helmet</param>
    public static void PutOnSuit(PetBase body, Action<Material> paint)
    {
        PetBuilder.RemoveAccessoriesForNewType(body, AccessoryType.COSTUME);
        Managers.PetBuilder.ApplyAccessory(body, "Costume_RainbowRush", pieces =>
        {
            foreach (var renderer in pieces.Select(piece => piece.Node.FindInChildren<Drawable>()).OfType<Drawable>())
                paint(renderer.OwnMaterials()[0]);
        });
    }

    public void PlayIntro()
    {
        Managers.SoundManager.PlaySound("RainbowRushCountdown");
        Moves?.SetTrigger("Intro");
        _pauseTimer = IntroSeconds;
    }

    /// <summary>What the slide asks of the pet. "Trick" takes it into the air, and "Land" down again.</summary>
    public void SetAnimationTrigger(string name)
    {
        // Whoever has wiped out stays where it lies, whatever it still rolls over.
        if (_isStopping)
            return;
        var (isTrick, isLanding) = (Contains("trick"), Contains("land"));
        if (isLanding || Contains("idle"))
            Managers.SoundManager.PlaySound("RainbowRushSlidingLoop");
        else
            Managers.SoundManager.StopSounds("RainbowRushSlidingLoop");
        if (isLanding)
        {
            _isJumping = false;
            Grow(1);
            Shadow.IsSwitchedOn = true;
            FillMeter.Splash();
        }

        Moves?.SetInt("Rand", Chance.Range(0, Tricks));
        if (isTrick)
        {
            Managers.SoundManager.PlaySound("RainbowRushRampLaunch");
            _currentTrick = (_currentTrick + 1) % Tricks;
            Shadow.IsSwitchedOn = false;
            _isJumping = true;
            // Over the wide sea of clouds it would look small.
            Grow(1.5f);
            FillMeter.Jump();
            Moves?.SetInt("Rand", _currentTrick);
        }

        Moves?.SetTrigger(name);

        void Grow(float size) => Tween.ScaleTo(PetBase.Node, size, 0.25f, EaseType.EaseOutQuad);
        bool Contains(string part) => name.Contains(part, StringComparison.OrdinalIgnoreCase);
    }

    /// <param name="percent">times the speed of this moment</param>
    public void AdjustSpeed(float percent, float delay) => (_slowDelay, _modifiedSpeed) = (delay, CurrentSpeed * percent);

    public void HitWall(RainbowRushWall wall)
    {
        if (wall.Color == FillMeter.CurrentColor)
        {
            PlaceAt(InFrontOf(wall.Break()));
            return;
        }

        PlaceAt(InFrontOf(wall.Crack(Position)));
        if (IsToBeTold(HitWallKey))
            Managers.SoundManager.PlaySound("RainbowRushTryToChoose");
        Moves?.SetTrigger("HitWall");
        CurrentSpeed = _modifiedSpeed = 1;
        FillMeter.HitWall();
        _pauseTimer = WallSeconds;

        Vector3 InFrontOf(Vector3 place) => place with { Y = Node.Position.Y } - 0.4f * Node.Forward;
    }

    public void OnTriggerEnter(Collider other) => other.Node.FindInParents<IMetByRunner>()?.OnRunnerEnter();
    public void OnTriggerExit(Collider other) => other.Node.FindInParents<IMetByRunner>()?.OnRunnerExit();

    protected override void OnCreated()
    {
        Listen(SignalType.RainbowRushWall, HitWall);
        PetScaler.LocalScale = new(1.6f);
        _previousPosition = Node.Position;
        _petCurrentRotation = _petRotation = PetContainer.LocalAngles;
        CurrentSpeed = StartSpeed * Speed;
        (FillMeter.OnSpecialStart, FillMeter.OnSpecialEnd) = (StartDance, EndDance);
    }

    protected override void OnDestroyed() => Managers.SoundManager.StopSounds("RainbowRushSlidingLoop");

    protected override void Update()
    {
        if (Slide == null)
            return;
        RecoverFromFall();
        if (_pauseTimer > 0)
            WaitOut();
        else
            Ride();
        UpdateSpeed();
        if (_isFalling)
            PetScaler.LocalPosition -= new Vector3(0, FallSpeed * Clock.DeltaSeconds, 0);
        Steer();
        Lean();
    }

    /// <summary>A few times, and once a day, the game says what has just happened.</summary>
    private static bool IsToBeTold(string key)
    {
        var times = SaveUtil.Times.DataSet;
        if (times.GetCount(key) > MostTimesToTell || !times.HasBeenDay(key))
            return false;
        times.SetTime(key, Managers.TimeManager.UtcNow.Ticks, -1);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Times, force: true);
        return true;
    }

    private void Dress(PetBase body)
    {
        // Nothing in it has a will of its own here.
        var pet = body.Node.Get<Character>();
        pet.Enabled = false;
        body.Node.FindInChildren<PetGreetingCollider>(evenInactive: true)?.Node.IsSwitchedOn = false;
        body.Node.FindInChildren<CompanionPetAnimation>(evenInactive: true)?.Enabled = false;
        body.Node.FindNode("Shadow")?.IsSwitchedOn = false;
        pet.AnimationController.AddRuntimeAnimatorControllerOverrider().Override(SlideAnimator);

        if (body.GetMaterial(PetMaterialType.BODY) is { } skin)
            AddColored(skin);
        PutOnSuit(body, AddColored);
    }

    private void AddColored(Material material)
    {
        _colorMaterials.Add(material);
        Paint(material);
    }

    private void StartDance()
    {
        if (IsToBeTold(RainbowKey))
            Managers.SoundManager.PlaySound("RainbowRushWowCollectedRainbowRush");
        Moves?.SetBool("Dance", true);
    }

    private void EndDance() => Moves?.SetBool("Dance", false);

    private void WaitOut()
    {
        _pauseTimer -= Clock.DeltaSeconds;
        // The wall may have cost it the last of its paint.
        if (_pauseTimer > 0 || _isStopping)
            return;
        MoveOn(100);
        SetAnimationTrigger("Idle");
    }

    private void UpdateSpeed()
    {
        // Whoever is in the air lands first.
        if (FillMeter.FillAmount <= 0.01f && !_isJumping)
        {
            ComeToRest();
            return;
        }

        if (_isFalling)
            return;
        if (_slowDelay > 0)
        {
            _slowDelay -= Clock.DeltaSeconds;
            CurrentSpeed = Approach(CurrentSpeed, _modifiedSpeed, 2);
        }
        else
        {
            CurrentSpeed = Approach(CurrentSpeed, Speed, 0.4f);
        }
    }

    /// <summary>There is no paint left to slide on.</summary>
    private void ComeToRest()
    {
        if (!_isStopping)
        {
            _isStopping = true;
            // Nothing may hide it where it comes to rest.
            foreach (var thing in SceneTree.Current.FindAll<Component>())
            {
                if (thing is RainbowRushObstacle or RainbowRushCollectable)
                    thing.Node.IsSwitchedOn = false;
            }

            if (Moves is { } moves && moves.GetBool("CanSlide"))
            {
                Managers.SoundManager.PlaySound("RainbowRush_Stinger");
                Managers.MusicManager.StopMusic();
                Managers.SoundManager.StopSounds("RainbowRushSlidingLoop");
                Managers.SoundManager.PlaySound("RainbowRushScreechingHalt");
                // Whatever it was about to do would have it slide on.
                moves.ResetAllTriggers();
                moves.SetTrigger("Wipeout");
                moves.SetBool("CanSlide", false);
            }
        }

        CurrentSpeed = Approach(CurrentSpeed, 0, 15);
        if (CurrentSpeed >= 1)
            return;
        if (!_hasSentQuestActivityCompletionSignal)
        {
            _hasSentQuestActivityCompletionSignal = true;
            Signal.Send(SignalType.ActivityComplete, "RainbowRush");
        }

        _endTimer -= Clock.DeltaSeconds;
        if (_endTimer <= 0)
            OnEndRunCallback?.Invoke();
    }
}
