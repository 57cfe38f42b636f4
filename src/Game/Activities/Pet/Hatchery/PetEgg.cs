/*
 * Animates the egg through colour changes, idle hops and cracking, with _eggAnim holding the tween
 * set in progress. Hops move EggAnchor, leaning and Wiggle's stretch act on Pivot, and squashes
 * scale EggContainer beneath it, so tracks of one set run together without writing the same value.
 * TapToCrack counts taps and hands the last one to BreakEgg, which has HatcheryLocation make the
 * pet at once and hatch it when the zoom ends. The location also reads BaseColor, for the new pet
 * and its shells.
 */
namespace Pelmora.Activities.Pet.Hatchery;

/// <summary>
/// The egg: takes the colour that the child picks, hops when nobody touches it, and cracks with every tap until somebody comes
/// out. At rest it leans to one side, and every movement of it ends there.
/// </summary>
public sealed class PetEgg : Component
{
    private const float LeanDegrees = 10;
    private const float HopHeight = 150;
    private const int TapsToHatch = 8;

    private KivTween.Set? _eggAnim;
    /// <summary>
    /// Where EggAnchor stood when the latest Wiggle began; zero means that there has been none.
    /// </summary>
    private Vector3 _anchorPos;
    private int _taps;

    /// <summary>Hops.</summary>
    public required Node EggAnchor { get; set; }

    /// <summary>Is squashed; its parent leans.</summary>
    public required Node EggContainer { get; set; }
    public required Sprite EggSprite { get; set; }
    public required Sprite EggSpots { get; set; }
    public required Node Crack0 { get; set; }
    public required Node Crack1 { get; set; }
    public required Node Crack2 { get; set; }
    public required Node Crack3 { get; set; }
    public required Node Platform { get; set; }
    public required Template PoofFX { get; set; }
    public required Template CrackFX { get; set; }
    public required CameraShakeUtil Shake { get; set; }

    /// <summary>
    /// Changes as soon as a colour is picked, while the sprites follow in SetColor once the egg is
    /// squashed flat.
    /// </summary>
    public Color BaseColor { get; private set; } = Color.White;
    /// <summary>
    /// True from the last tap on, 1.5 seconds before the location's HatchEgg is called.
    /// </summary>
    public bool Hatched { get; set; }

    /// <summary>
    /// EggContainer must have a parent. A scale set here multiplies with the one Squash gives the
    /// container.
    /// </summary>
    private Node Pivot => EggContainer.Parent!;

    protected override void OnStart()
    {
        Show(null, Crack1, Crack2, Crack3);
        Hatched = false;
    }

    public void ChangeEggColor(Color color, bool isSilent = false)
    {
        BaseColor = color;
        _eggAnim?.ForceEnd();
        Puff(color);

        _eggAnim = Tween.CreateSet("EggAnim", FinishColorChange);
        // The sprites change colour 0.1 seconds in, when the egg is flattest.
        Squash(_eggAnim.AddTrack(0), 0.75f, 0.1f, SetColor);
        Sway(_eggAnim.AddTrack(1), 0.15f, (4, 0.3f), (13, 0.25f), (9, 0.2f), (LeanDegrees, 0.2f));
        _eggAnim.Play();
        if (!isSilent)
            Managers.SoundManager.PlaySound("Hatchery_ChangeColor");
    }

    public void SetColor()
    {
        EggSprite.Color = BaseColor;
        EggSpots.Color = BaseColor;
    }

    /// <summary>Invites to a tap.</summary>
    public void Wiggle()
    {
        // Must come before the anchor is read: a hop cut short is first put back on the ground, or
        // its height in the air would become the new resting place.
        StopAnimation();
        _anchorPos = EggAnchor.Position;
        _eggAnim = Tween.CreateSet("EggAnim", () =>
        {
            ResetEgg();
            _eggAnim = null;
        });

        var stretch = _eggAnim.AddTrack(0);
        stretch.AddScaleTo(Pivot, new Vector3(1.15f, 0.8f, 1), 0.2f, EaseType.EaseInQuad);
        stretch.AddScaleTo(Pivot, new Vector3(0.9f, 1.25f, 1), 0.4f, EaseType.EaseInOutQuad);
        stretch.AddScaleTo(Pivot, new Vector3(1.25f, 0.7f, 1), 0.3f, EaseType.EaseInOutQuad);
        stretch.AddScaleTo(Pivot, new Vector3(1, 1.1f, 1), 0.25f, EaseType.EaseInOutQuad);
        stretch.AddScaleTo(Pivot, Vector3.One, 0.2f, EaseType.EaseInQuad);

        var hop = _eggAnim.AddTrack(1);
        hop.AddWait(0.35f);
        hop.AddMoveBy(EggAnchor, new(0, HopHeight, 0), 0.2f, EaseType.EaseInOutQuad);
        // Lands on the stored position rather than moving down by HopHeight, so repeated hops
        // cannot drift.
        hop.AddMoveTo(EggAnchor, _anchorPos, 0.2f, EaseType.EaseInQuad);

        Sway(_eggAnim.AddTrack(2), 0.65f, (16, 0.45f), (8, 0.35f), (11, 0.2f), (LeanDegrees, 0.1f));
        _eggAnim.Play();
        Managers.SoundManager.PlaySound("Hatchery_EggJump");
    }

    /// <summary>A tap of the child, wherever it meets the egg.</summary>
    public void TapToCrack(Vector3 position)
    {
        // Taps 2 and 3 show Crack1, 4 and 5 Crack2, 6 and 7 Crack3, and the eighth breaks the egg.
        // Later taps end at the count check, so only one pet is made.
        StopAnimation();
        _taps++;
        if (_taps > TapsToHatch)
            return;
        if (_taps == TapsToHatch)
        {
            BreakEgg();
            return;
        }

        ShakeEgg();
        if (_taps > 1)
            Show((_taps / 2) switch { 1 => Crack1, 2 => Crack2, _ => Crack3 }, Crack0, Crack1, Crack2, Crack3);
    }

    /// <summary>
    /// Here alone Crack0 is switched on. From the second tap Show turns it off, and it must not
    /// reappear over a later crack.
    /// </summary>
    public void FirstCrack()
    {
        // A quick child has opened it further by now.
        if (_taps < 2)
            Crack0.IsSwitchedOn = true;
    }

    public void TogglePedestal(bool isShown) => Platform.IsSwitchedOn = isShown;

    public void ResetEgg()
    {
        Pivot.LocalScale = Vector3.One;
        Pivot.LocalAngles = new(0, 0, LeanDegrees);
        if (_anchorPos != default)
            EggAnchor.Position = _anchorPos;
    }

    private void FinishColorChange() => _eggAnim = null;

    /// <summary>
    /// With no set in progress the egg is left as it is; otherwise ResetEgg undoes the
    /// half-finished pose.
    /// </summary>
    private void StopAnimation()
    {
        if (_eggAnim == null)
            return;
        _eggAnim.Kill();
        _eggAnim = null;
        ResetEgg();
    }

    private void ShakeEgg()
    {
        Shake.Shake();
        SpawnFor(CrackFX, "crack", 2);
        _eggAnim = Tween.CreateSet("EggAnim", FinishColorChange);
        Squash(_eggAnim.AddTrack(0), 0.85f, 0.05f);
        Sway(_eggAnim.AddTrack(1), 0.2f, (7, 0.25f), (11, 0.2f), (9.5f, 0.15f), (LeanDegrees, 0.1f));
        _eggAnim.Play();
        Managers.SoundManager.PlaySound("Hatchery_EggCrack");
    }

    private void BreakEgg()
    {
        Log.Message("BREAK EGG!!!");
        Managers.OnboardingManager.Stop();
        Hatched = true;
        (Shake.Frequency, Shake.Durration) = (2.5f, 1.5f);
        Shake.Shake();
        Managers.SoundManager.PlaySound("Hatchery_Hatch");
        // Making the pet starts during the zoom to use that time; the location's RevealPet waits
        // if it takes longer.
        Managers.LocationManager.GetCurrentLocation<HatcheryLocation>()?.PreparePet();
        Tween.StepFunction(ZoomIn, 1.5f, EaseType.Linear,
            () => Managers.LocationManager.GetCurrentLocation<HatcheryLocation>()?.HatchEgg(), tag: "ZoomCam");
    }

    /// <summary>
    /// Narrows the view from 600 to 450; halfway it is 525.
    /// </summary>
    private void ZoomIn(float progress) => Shake.CameraToShake?.Size = 600 - 150 * Math.Clamp(progress, 0, 1);

    private void Puff(Color color)
    {
        foreach (var particles in SpawnFor(PoofFX, "PoofAnim", 3).FindAll<Particles>())
            particles.Color = color;
    }

    private Node SpawnFor(Template effect, string tag, float seconds)
    {
        var node = effect.Spawn(Node, Vector3.Zero);
        Tween.Wait(seconds, node.Destroy, tag);
        return node;
    }

    private void Squash(KivTween.Track track, float flat, float lastSeconds, Action? whenFlat = null)
    {
        track.AddScaleTo(EggContainer, flat, 0.1f, EaseType.EaseInQuad, whenFlat);
        track.AddScaleTo(EggContainer, 1.1f, 0.15f, EaseType.EaseOutQuad);
        track.AddScaleTo(EggContainer, 0.95f, 0.1f, EaseType.EaseInOutQuad);
        track.AddScaleTo(EggContainer, 1, lastSeconds, EaseType.EaseInOutQuad);
    }

    /// <summary>
    /// Degrees are absolute angles, not steps. The last turn has to be LeanDegrees, because
    /// FinishColorChange only clears _eggAnim and does not straighten the egg.
    /// </summary>
    private void Sway(KivTween.Track track, float wait, params ReadOnlySpan<(float Degrees, float Seconds)> turns)
    {
        track.AddWait(wait);
        foreach (var (degrees, seconds) in turns)
            track.AddRotateTo(Pivot, new(0, 0, degrees), seconds, EaseType.EaseInOutSine);
    }

    /// <summary>
    /// Leaves at most one of the given cracks on; null switches them all off.
    /// </summary>
    private static void Show(Node? shown, params ReadOnlySpan<Node> all)
    {
        foreach (var crack in all)
            crack.IsSwitchedOn = crack == shown;
    }
}
