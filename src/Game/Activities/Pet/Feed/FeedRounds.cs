/*
 * Draws what the pet asks for, shows it in two bubbles, and decides how many treat buttons the
 * child can choose from. LoadDispenser fills the buttons and must run before BeginRound, because a
 * request is drawn from the options it stores. BeginRound sets up the buttons, then draws, then
 * shows the bubbles; ResetRequests hides them and starts the next round from a tween. Request is
 * what bites are judged by and hints are built on.
 */
namespace Pelmora.Activities.Pet.Feed;

/// <summary>The rounds: what the pet asks for, and among how many buttons the child has to find it.</summary>
public sealed class FeedRounds(PetFeedLocation bar)
{
    public const string NextRequestTag = "NextRequest";
    public const string AnimateButtonTag = "AnimateButton";
    private const float BubbleScale = 0.75f;

    /// <summary>The treat of each button.</summary>
    private readonly List<string> _treatOptions = [];
    private RequestBubble? _treatBubble;
    private RequestBubble? _flavorBubble;
    private Sprite? _flavorFrame;
    private int _round;
    private int _roundButtonCount;

    public TreatRequest Request { get; private set; }

    public IReadOnlyList<string> TreatOptions => _treatOptions;

    private static Chance Chance => App.Current.Get<Chance>();

    /// <summary>
    /// One treat can sit on several buttons, and the first is taken. For a drawn request that is a
    /// button on show, since the draw uses the front of the same row.
    /// </summary>
    public TreatActionButton? GetTreatButton(string treatId) => bar.TreatButtons.Find(button => button.TreatId == treatId);

    public void LoadDispenser()
    {
        var treats = Managers.Inventory.GetItemList<PetTreatItem>(InvType.PetTreat);
        Chance.Shuffle(treats);
        // With fewer treats than buttons the row starts over: 3 treats on 5 buttons give 0, 1, 2,
        // 0, 1. It needs at least one treat, and a single call, because options are appended and
        // share their index with the buttons.
        for (var i = 0; i < bar.TreatButtons.Count; i++)
        {
            var treat = treats[i % treats.Length];
            _treatOptions.Add(treat.Id);
            bar.TreatButtons[i].Initialize(treat.Icon, treat.Id);
        }
    }

    public void LoadRequestBubbles()
    {
        // Without a pet both bubbles stay null; the rounds go on, and later calls on the bubbles
        // do nothing.
        if (bar.Pet?.Find<PetBase>() is not { } body)
            return;
        var hat = body.GetSocketTransform(PetSocket.HAT);

        _treatBubble = bar.RequestBubblePrefab.Spawn<RequestBubble>(bar.Pet.Node);
        (_treatBubble.Flipped, _treatBubble.SmoothFactor) = (true, 0.95f);
        _treatBubble.Init(hat, BubbleScale);
        _treatBubble.SetTouchable(true);
        _treatBubble.TouchCollider.Size /= 2;

        _flavorBubble = bar.RequestBubblePrefab.Spawn<RequestBubble>(bar.Pet.Node);
        _flavorBubble.Offset += new Vector3(0.1f, 0.1f, 0);
        _flavorBubble.SmoothFactor = 0.9f;
        _flavorBubble.Init(hat, BubbleScale);
        _flavorFrame = bar.FlavorFramePrefab.Spawn<Sprite>(_flavorBubble.IconRenderer.Node.Parent!);
    }

    public void BeginRound()
    {
        SetupRound();
        PickRequests();
        ShowRequestBubbles();
    }

    /// <summary>The old request holds until the next one is drawn, so a second fitting bite pays again.</summary>
    public void ResetRequests()
    {
        HideRequestBubbles();
        bar.OweDust(CreativityRewardSize.Small);
        // The waits of a track add up: dust after 1 second, the next round after 4, the pet's
        // anticipation after 4.5.
        var track = bar.Tween.CreateSet(NextRequestTag).AddTrack(0);
        track.AddWait(1, () => bar.PayOwedDust());
        track.AddWait(3, NextRound);
        track.AddWait(0.5f, () => bar.TriggerPetAnimation(AnimNames.PET_Anticipation));
        track.Play();
    }

    public void TouchBubble(Vector2 position)
    {
        if (_treatBubble != null
            && bar.Cam.CheckRay<BoxCollider>(position, bar.RequestTreatBubbleLayer) == _treatBubble.TouchCollider)
            OnTouchTreatRequest();
    }

    private void OnTouchTreatRequest()
    {
        _treatBubble?.BounceIcon();
        Managers.SoundManager.PlaySound("General_Button_Press");
        GetTreatButton(Request.TreatId)?.Shake();
    }

    private void NextRound()
    {
        // Stays on the last entry once it is reached: with 3 entries the rounds go 0, 1, 2, 2.
        _round = Math.Min(_round + 1, bar.ButtonsPerRound.Count - 1);
        BeginRound();
    }

    private void SetupRound()
    {
        _roundButtonCount = Math.Min(bar.ButtonsPerRound[_round], bar.TreatButtons.Count);
        for (var i = 0; i < bar.TreatButtons.Count; i++)
        {
            var (button, isShown) = (bar.TreatButtons[i].Node, i < _roundButtonCount);
            // Asks before the switch below is set, so a button pops in only when it was hidden
            // until now.
            if (isShown && !button.IsSwitchedOn)
                AnimateButtonIn(button);
            button.IsSwitchedOn = isShown;
        }
    }

    private void AnimateButtonIn(Node button)
    {
        button.LocalScale = new(0.5f);
        var track = bar.Tween.CreateSet(AnimateButtonTag).AddTrack(0);
        track.AddScaleTo(button, 1.2f, 0.25f, EaseType.EaseInBack);
        track.AddScaleTo(button, 0.9f, 0.1f, EaseType.EaseInBack);
        track.AddScaleTo(button, 1, 0.1f, EaseType.EaseOutBack);
        track.Play();
    }

    /// <summary>
    /// Draws among the first _roundButtonCount options, so the wanted treat has a visible button.
    /// SetupRound must have set the count for this round.
    /// </summary>
    private void PickRequests() =>
        Request = new(FlavorId: bar.Flavor.GetRandomFlavor().Id, TreatId: _treatOptions[Chance.Range(0, _roundButtonCount)]);

    private void ShowRequestBubbles()
    {
        _treatBubble?.SetIcon(
            Managers.Inventory.GetItem<PetTreatItem>(InvType.PetTreat, Request.TreatId)?.Icon, bar.RequestTreatIconColor);
        _treatBubble?.ShowBubble(0.5f);
        if (Managers.Inventory.GetItem<PetTreatFlavorItem>(InvType.PetTreatFlavor, Request.FlavorId) is not { } flavor)
            return;
        _flavorFrame?.Color = flavor.BaseColor;
        _flavorBubble?.SetIcon(flavor.Icon, flavor.BaseColor, 0.75f);
        _flavorBubble?.SetIcon2(flavor.Icon2, flavor.AccentColor, 0.75f);
        _flavorBubble?.ShowBubble(0.75f);
    }

    private void HideRequestBubbles()
    {
        _treatBubble?.HideBubble();
        _flavorBubble?.HideBubble(0.25f);
    }
}
