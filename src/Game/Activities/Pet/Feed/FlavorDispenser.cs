/*
 * Keeps the chosen flavour of the spray machine and animates the passage from one to the next.
 * Initialize loads the flavours and must succeed before the arrows work. Change moves _current,
 * fills the waiting screen and slides both for 0.35 seconds while ChangeGridColor blends the
 * colours and stirs the swirls; FinishTransition then swaps the two screens and lets the swirls
 * calm down. _ready keeps a second change from starting during the slide.
 */
namespace Pelmora.Activities.Pet.Feed;

/// <summary>The machine that shows one flavour after the other, swirls it in its tank, and sprays it.</summary>
public sealed class FlavorDispenser : Component
{
    private const string Settling = "FlavorSettle";
    private const float ChangeSeconds = 0.35f;
    private const float ScreenWidth = 2;

    // How much of the swirls is hidden, and how fast they turn: at rest, and at the height of a change.
    private const float CalmFade = 0.72f;
    private const float StirredFade = 0.25f;
    private static readonly Vector2 CalmSpeed = new(-0.1f, -0.03f);
    private static readonly Vector2 StirredSpeed = new(-0.9f, -0.3f);

    private PetTreatFlavorItem[] _flavors = [];
    private int _current;
    private bool _ready;

    /// <summary>The one in the window and the one that slides in; they change places after each change.</summary>
    public required FlavorScreen CurrentFlavor { get; set; }
    public required FlavorScreen NextFlavor { get; set; }

    /// <summary>Lies over the window.</summary>
    public required Sprite Grid { get; set; }
    public required UVScroller TopSwirl { get; set; }
    public required UVScroller NozzleSwirl { get; set; }
    public required Model TankFlavor { get; set; }
    public required Model TankFlavorAccent { get; set; }
    public required Model NozzleFlavor { get; set; }
    public required Model NozzleFlavorAccent { get; set; }

    /// <summary>Holds a <see cref="FlavorSplat"/>.</summary>
    public required Template Splat { get; set; }

    public void Initialize()
    {
        _flavors = Managers.Inventory.GetItemList<PetTreatFlavorItem>(InvType.PetTreatFlavor);
        // With no flavours _ready stays false, so the arrows do nothing.
        if (_flavors is not [var first, ..])
        {
            Log.Error("Error: could not load flavors.");
            return;
        }

        CurrentFlavor.SetFlavor(first);
        Blend(first, first, 0);
        // Must come before the top swirl gets its own speed below, which it would overwrite. From
        // the first change on, both swirls turn alike.
        Stir(0);
        (TopSwirl.UScrollSpeed, TopSwirl.VScrollSpeed) = (-0.2f, -0.06f);
        _ready = true;
    }

    /// <summary>
    /// How many taps on an arrow bring a flavour into the window: on the one forwards, or below 0 on the one back.
    /// </summary>
    public int TapsTo(string flavorId)
    {
        // Counts round the ring, then takes the shorter way. Of 5 flavours, from 4 to 1 is (1 - 4
        // + 5) % 5 = 2 taps forwards; from 0 to 3 is 3, more than 5 / 2 = 2, so the answer is -2.
        // The id must belong to a loaded flavour.
        var forwards =
            (Array.FindIndex(_flavors, flavor => flavor.Id == flavorId) - _current + _flavors.Length) % _flavors.Length;
        return forwards > _flavors.Length / 2 ? forwards - _flavors.Length : forwards;
    }

    public PetTreatFlavorItem GetRandomFlavor() => Chance.Pick(_flavors);
    public void GoToNextFlavor() => Change(GetNext, 1);
    public void GoToPrevFlavor() => Change(GetPrev, -1);

    /// <summary>During a change it still sprays the old flavour.</summary>
    public void ApplyFlavor()
    {
        if (CurrentFlavor.Item is not { } flavor)
            return;
        var splat = Splat.Spawn<FlavorSplat>(Node);
        splat.Dye(flavor);
        Tween.Wait(3, splat.Node.Destroy);
        Managers.SoundManager.PlaySound("Feeding_FlavorSpray");
    }

    private int GetNext() => _current = (_current + 1) % _flavors.Length;
    /// <summary>
    /// Adding the length less one steps back without going below 0: of 5, index 0 leads to 4.
    /// </summary>
    private int GetPrev() => _current = (_current + _flavors.Length - 1) % _flavors.Length;

    private void Change(Func<int> advance, int direction)
    {
        if (!_ready)
            return;
        // A calming that still runs would fight with the new stirring over the same fade and
        // speed.
        Tween.Kill(Settling);
        _ready = false;
        // Moves _current at the start of the slide, so TapsTo counts from the arriving flavour
        // while ApplyFlavor still uses the leaving one.
        NextFlavor.SetFlavor(_flavors[advance()]);
        var aside = Vector3.UnitX * (ScreenWidth * direction);
        NextFlavor.Node.LocalPosition = aside;

        var set = Tween.CreateSet("FlavorChange", FinishTransition);
        set.AddTrack(0).AddLocalMoveTo(CurrentFlavor.Node, -aside, ChangeSeconds, EaseType.EaseInOutQuad);
        set.AddTrack(1).AddLocalMoveTo(NextFlavor.Node, Vector3.Zero, ChangeSeconds, EaseType.EaseInOutQuad);
        set.AddTrack(2).AddStepFunction(ChangeGridColor, ChangeSeconds, EaseType.Linear);
        set.Play();
        Managers.SoundManager.PlaySound("Feeding_FlavorChange");
    }

    private void ChangeGridColor(float share)
    {
        // Both items are set during the slide, since Clear empties a screen only after it.
        Blend(CurrentFlavor.Item!, NextFlavor.Item!, share);
        Stir(share);
    }

    private void FinishTransition()
    {
        (CurrentFlavor, NextFlavor) = (NextFlavor, CurrentFlavor);
        // After the swap CurrentFlavor is the screen that arrived, so the one emptied next is the
        // one that left.
        CurrentFlavor.SetCurrent();
        NextFlavor.Clear();
        _ready = true;
        Tween.StepFunction(SettleChange, 1, EaseType.EaseOutQuad, tag: Settling);
    }

    private void SettleChange(float share) => Stir(1 - share);

    private void Blend(PetTreatFlavorItem from, PetTreatFlavorItem to, float share)
    {
        Grid.Color = Color.Lerp(from.ShadeColor, to.ShadeColor, share).WithAlpha(0.25f);
        Set(TankFlavor, NozzleFlavor, "_EmisColor", Color.Lerp(from.BaseColor, to.BaseColor, share).ToVector());
        Set(TankFlavorAccent, NozzleFlavorAccent, "_Color", Color.Lerp(from.AccentColor, to.AccentColor, share).ToVector());
    }

    private void Stir(float strength)
    {
        // Strength runs from 0 at rest to 1 at full stir; at 0.5 the fade is 0.485 and the speed
        // (-0.5, -0.165).
        Set(TankFlavorAccent, NozzleFlavorAccent, "_FadeAmount", new(float.Lerp(CalmFade, StirredFade, strength)));
        var speed = Vector2.Lerp(CalmSpeed, StirredSpeed, strength);
        TopSwirl.UScrollSpeed = NozzleSwirl.UScrollSpeed = speed.X;
        TopSwirl.VScrollSpeed = NozzleSwirl.VScrollSpeed = speed.Y;
    }

    private static void Set(Model tank, Model nozzle, string property, Vector4 value)
    {
        tank.OwnMaterials()[0].Set(property, value);
        nozzle.OwnMaterials()[0].Set(property, value);
    }
}
