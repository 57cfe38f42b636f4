/*
 * Shows the spraying controls and passes what is chosen on to the location. Setup remembers the
 * location and spawns one can for each colour, plus one for the rainbow. Whether a can is chosen
 * through its own OnSelect event or through SelectBottle, the choice ends in OnSelectSprayBottle,
 * which sets the brush and moves the selection. Cans and next button slide between the start
 * places read in OnInitialize and places away from them, so OnInitialize has to run before Setup
 * and before either slide.
 */
namespace Pelmora.Activities.Learning.Letters;

/// <summary>The controls for spraying: the cans, the way to the next letter, and the wall that comes up before it all.</summary>
public sealed class Letters_Ctrl : DialogController
{
    private static readonly Vector3 BottlesAway = new(0, -350, 0);
    private static readonly Vector3 NextButtonAway = new(300, 0, 0);

    private readonly List<LettersSprayBottle> _sprayBottles = [];
    private LettersLocation? _location;
    private KivTween.Set? _animateBottles;
    private KivTween.Set? _animateNextButton;
    private Vector3 _bottlesStartPos;
    private Vector3 _nextButtonStartPos;
    /// <summary>
    /// What ToggleNextButton was last told, so that asking for the same again does not replay the
    /// slide and its sound.
    /// </summary>
    private bool _nextButtonShown;

    public required CanvasGroup DialogGrp { get; set; }
    public required Button NextLetterButton { get; set; }
    public required Node NextLetterGameobject { get; set; }
    public required Template SprayBottlePrefab { get; set; }
    public required Node SprayBottles { get; set; }

    /// <summary>A finger that misses a can paints nothing.</summary>
    public required Node DrawBlockers { get; set; }
    public required UIFadeDissolve TransitionBG { get; set; }

    public void Setup(LettersLocation location, IReadOnlyList<Color> colors)
    {
        _location = location;
        SpawnSprayBottles(colors);
    }

    /// <summary>While it is out of use, it is not seen either.</summary>
    public void SetInUse(bool isInUse)
    {
        DialogGrp.Alpha = isInUse ? 1 : 0;
        DialogGrp.IsInteractable = DialogGrp.BlocksPointers = DrawBlockers.IsSwitchedOn = isInUse;
    }

    public void ShowHideBottles(bool isShown, bool atOnce = false)
    {
        // The running slide is killed first, or two of them would pull the node to different
        // places.
        _animateBottles?.Kill();
        _animateBottles = Slide(SprayBottles, isShown ? _bottlesStartPos : _bottlesStartPos + BottlesAway,
            atOnce ? 0 : 1, EaseType.EaseInOutBack);
    }

    public void ToggleNextButton(bool isShown, bool atOnce = false)
    {
        // An atOnce call passes even without a change: at the start the flag is already false
        // while the button still stands at its start place.
        if (isShown == _nextButtonShown && !atOnce)
            return;
        NextLetterButton.IsInteractable = _nextButtonShown = isShown;
        _animateNextButton?.Kill();
        var away = _nextButtonStartPos + NextButtonAway;
        // The button is first put at the opposite end, so a slide covers the whole way of 300 even
        // when the last one was cut short.
        NextLetterGameobject.LocalPosition = isShown ? away : _nextButtonStartPos;
        NextLetterGameobject.IsSwitchedOn = true;
        _animateNextButton =
            Slide(NextLetterGameobject, isShown ? _nextButtonStartPos : away, atOnce ? 0 : 0.35f, EaseType.EaseInOutQuad);
        if (isShown)
            Managers.SoundManager.PlaySound("Letters_Spray_ContinueButtonAppear");
    }

    public void NextLetter() => _location?.NextDrawLetter();

    public void PlayTransition(bool fadeIn)
    {
        // Alpha alone is raised here; whether the dialog takes input stays as it was.
        DialogGrp.Alpha = 1;
        TransitionBG.Node.IsSwitchedOn = true;
        TransitionBG.FadeIn = fadeIn;
        TransitionBG.Play();
    }

    /// <summary>Nothing happens when there is no such can.</summary>
    public void SelectBottle(Color color, bool isRainbow)
    {
        // For the rainbow the colour is ignored. Otherwise the first match counts, and as the
        // rainbow can is spawned last, a plain can wins a tie.
        if (_sprayBottles.Find(bottle => isRainbow ? bottle.IsRainbow : ColorUtils.CompareColors(bottle.SprayColor, color))
            is { } found)
            OnSelectSprayBottle(found);
    }

    protected override void OnInitialize()
    {
        (_bottlesStartPos, _nextButtonStartPos) = (SprayBottles.LocalPosition, NextLetterGameobject.LocalPosition);
        ToggleNextButton(false, atOnce: true);
    }

    /// <summary>
    /// A slide of zero seconds puts the node in place now and returns null, so nothing is left to
    /// kill later.
    /// </summary>
    private KivTween.Set? Slide(Node node, Vector3 place, float seconds, EaseType ease)
    {
        if (seconds > 0)
            return Tween.LocalMoveTo(node, place, seconds, ease);
        node.LocalPosition = place;
        return null;
    }

    /// <summary>
    /// Old cans go first, so a second Setup does not add to them. The new ones hang under a node
    /// that is already lowered, and stay there until ShowHideBottles(true).
    /// </summary>
    private void SpawnSprayBottles(IReadOnlyList<Color> colors)
    {
        DestroySprayBottles();
        ShowHideBottles(false, atOnce: true);
        foreach (var color in colors)
            _sprayBottles.Add(SpawnSprayBottle(color, isRainbow: false));
        _sprayBottles.Add(SpawnSprayBottle(Color.White, isRainbow: true));
    }

    private LettersSprayBottle SpawnSprayBottle(Color color, bool isRainbow)
    {
        var bottle = SprayBottlePrefab.Spawn<LettersSprayBottle>(SprayBottles);
        bottle.SetColor(color, isRainbow);
        bottle.OnSelect += OnSelectSprayBottle;
        return bottle;
    }

    private void DestroySprayBottles()
    {
        _sprayBottles.ForEach(bottle => bottle.Node.Destroy());
        _sprayBottles.Clear();
    }

    private void OnSelectSprayBottle(LettersSprayBottle bottle)
    {
        _location?.SetBrushColor(bottle.SprayColor, bottle.IsRainbow);
        // This comes before Select, because the search stops at the first selected can, and that
        // could otherwise be the new one.
        DeselectSprayBottles();
        bottle.Select();
    }

    private void DeselectSprayBottles() => _sprayBottles.Find(bottle => bottle.IsSelected)?.Deselect();
}
