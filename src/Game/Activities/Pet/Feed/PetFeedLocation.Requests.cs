/*
 * Runs the rounds of requests: which buttons are on show, which treat and flavour are wanted, and
 * the bubbles that say so. LoadDispenser and LoadRequestBubbles prepare the buttons and bubbles,
 * and must come before BeginRound, which draws from _treatOptions. ResetRequests hides the bubbles
 * and, on a timed track, pays and calls NextRound, which leads back to BeginRound. The current
 * wish is kept in Request, which the hints read too.
 */
namespace Pelmora.Activities.Pet.Feed;

/// <summary>The rounds: what the pet asks for, and among how many buttons the child has to find it.</summary>
public sealed partial class PetFeedLocation
{
    private const string NextRequestTag = "NextRequest";
    private const string AnimateButtonTag = "AnimateButton";
    private const float BubbleScale = 0.75f;

    /// <summary>The treat of each button.</summary>
    private readonly List<string> _treatOptions = [];
    /// <summary>
    /// Both bubbles stay null when there is no pet body to hang them on, so later calls on them are
    /// conditional and the round goes on without them.
    /// </summary>
    private RequestBubble? _treatBubble;
    private RequestBubble? _flavorBubble;
    private Sprite? _flavorFrame;
    private int _round;
    private int _roundButtonCount;

    public required List<TreatActionButton> TreatButtons { get; set; }

    /// <summary>The last number holds for all later rounds.</summary>
    public required List<int> ButtonsPerRound { get; set; }
    public required Template RequestBubblePrefab { get; set; }

    /// <summary>Lies behind the flavour in its bubble, as in the machine: an apple may be a treat too.</summary>
    public required Template FlavorFramePrefab { get; set; }
    public Color RequestTreatIconColor { get; set; } = Color.White;

    /// <summary>A mask of layers.</summary>
    public int RequestTreatBubbleLayer { get; set; } = ButtonMask;

    public TreatRequest Request { get; private set; }

    /// <summary>
    /// Gives the first match when several buttons carry the same treat, and null when none does.
    /// </summary>
    public TreatActionButton? GetTreatButton(string treatId) => TreatButtons.Find(button => button.TreatId == treatId);

    private void LoadDispenser()
    {
        var treats = Managers.Inventory.GetItemList<PetTreatItem>(InvType.PetTreat);
        Chance.Shuffle(treats);
        for (var i = 0; i < TreatButtons.Count; i++)
        {
            // The remainder deals the treats out again when there are more buttons than treats:
            // with 4 treats, the fifth button gets the first treat. At least one treat is needed,
            // as a remainder by zero throws.
            var treat = treats[i % treats.Length];
            // Added in button order, so that index i here is the treat of button i; PickRequests
            // relies on it.
            _treatOptions.Add(treat.Id);
            TreatButtons[i].Initialize(treat.Icon, treat.Id);
        }
    }

    private void LoadRequestBubbles()
    {
        if (_pet?.Find<PetBase>() is not { } body)
            return;
        var hat = body.GetSocketTransform(PetSocket.HAT);

        _treatBubble = RequestBubblePrefab.Spawn<RequestBubble>(_pet.Node);
        (_treatBubble.Flipped, _treatBubble.SmoothFactor) = (true, 0.95f);
        _treatBubble.Init(hat, BubbleScale);
        _treatBubble.SetTouchable(true);
        _treatBubble.TouchCollider.Size /= 2;

        _flavorBubble = RequestBubblePrefab.Spawn<RequestBubble>(_pet.Node);
        _flavorBubble.Offset += new Vector3(0.1f, 0.1f, 0);
        _flavorBubble.SmoothFactor = 0.9f;
        _flavorBubble.Init(hat, BubbleScale);
        _flavorFrame = FlavorFramePrefab.Spawn<Sprite>(_flavorBubble.IconRenderer.Node.Parent!);
    }

    private void BeginRound()
    {
        // The order matters: SetupRound sets the button count that PickRequests draws within, and
        // the bubbles then show the Request just drawn.
        SetupRound();
        PickRequests();
        ShowRequestBubbles();
    }

    private void NextRound()
    {
        // Stops at the last entry: with three entries the rounds run 0, 1, 2, 2 and so on.
        _round = Math.Min(_round + 1, ButtonsPerRound.Count - 1);
        BeginRound();
    }

    private void SetupRound()
    {
        // Capped at the buttons that exist: 8 wanted of 6 gives 6, which also keeps the draw in
        // PickRequests inside _treatOptions.
        _roundButtonCount = Math.Min(ButtonsPerRound[_round], TreatButtons.Count);
        for (var i = 0; i < TreatButtons.Count; i++)
        {
            var (button, isShown) = (TreatButtons[i].Node, i < _roundButtonCount);
            // Tested before the switch is set below, so that just the buttons new in this round
            // pop in and those already on show stay still.
            if (isShown && !button.IsSwitchedOn)
                AnimateButtonIn(button);
            button.IsSwitchedOn = isShown;
        }
    }

    private void AnimateButtonIn(Node button)
    {
        // Starts at half size, swells to 1.2, dips to 0.9 and settles at 1, in 0.45 seconds
        // altogether.
        button.LocalScale = new(0.5f);
        var track = Tween.CreateSet(AnimateButtonTag).AddTrack(0);
        track.AddScaleTo(button, 1.2f, 0.25f, EaseType.EaseInBack);
        track.AddScaleTo(button, 0.9f, 0.1f, EaseType.EaseInBack);
        track.AddScaleTo(button, 1, 0.1f, EaseType.EaseOutBack);
        track.Play();
    }

    /// <summary>
    /// Draws the treat from the buttons on show, so that the child can find it.
    /// </summary>
    private void PickRequests() =>
        Request = new(FlavorId: Flavor.GetRandomFlavor().Id, TreatId: _treatOptions[Chance.Range(0, _roundButtonCount)]);

    private void ShowRequestBubbles()
    {
        _treatBubble?.SetIcon(Managers.Inventory.GetItem<PetTreatItem>(InvType.PetTreat, Request.TreatId)?.Icon, RequestTreatIconColor);
        _treatBubble?.ShowBubble(0.5f);
        // Without the flavour's item its bubble is neither filled nor shown, while the treat
        // bubble above already is.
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

    /// <summary>The old request holds until the next one is drawn, so a second fitting bite pays again.</summary>
    private void ResetRequests()
    {
        HideRequestBubbles();
        // The waits add up along one track: the dust is paid after 1 second, the next round begins
        // at 4, and the pet shows its anticipation at 4.5.
        var track = Tween.CreateSet(NextRequestTag).AddTrack(0);
        track.AddWait(1, () => PayDust(CreativityRewardSize.Small));
        track.AddWait(3, NextRound);
        track.AddWait(0.5f, () => TriggerPetAnimation(AnimNames.PET_Anticipation));
        track.Play();
    }

    private void OnTouchTreatRequest()
    {
        _treatBubble?.BounceIcon();
        Managers.SoundManager.PlaySound("General_Button_Press");
        // Points the child to the button that makes the wanted treat.
        GetTreatButton(Request.TreatId)?.Shake();
    }
}
