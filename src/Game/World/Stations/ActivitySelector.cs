namespace Pelmora.World.Stations;

/// <summary>A sign in the world. It says the name of its activity when it is tapped, and leads there.</summary>
public sealed class ActivitySelector : Component
{
    private const string Source = "activity_icon";

    private FrameTask? _press;
    private FrameTask? _outOfEggs;

    /// <summary>
    /// The name of its activity in <c>ActivityLauncherType</c>, by which the world finds the sign that the child comes
    /// back to. The node's name unless it is set.
    /// </summary>
    public string Id { get => field.Length > 0 ? field : Node.Name; set; } = "";
    public PetActivityType ActivityType { get; set; }

    /// <summary>Where the pet stands that comes back.</summary>
    public required Node PetAnchor { get; set; }
    public PopIn? PopIn { get; set; }
    public Sprite? Icon { get; set; }

    /// <summary>Wears the colour of the activity's section.</summary>
    public Drawable? BackgroundImage { get; set; }

    /// <summary>
    /// Its pictures bear the names of activities and districts. One that bears the activity's name followed by the data goes
    /// first.
    /// </summary>
    public required SpriteLibrary SpriteLibrary { get; set; }

    /// <summary>What the activity starts with, such as the model to craft.</summary>
    public string Data { get; set; } = "";

    /// <summary>What the activity is told of the place that the child comes from.</summary>
    public string LocationData { get; set; } = "";

    /// <summary>The first is for no section; then come drawing, pets, the lab, learning and the arcade.</summary>
    public IReadOnlyList<Color> ActivityColors { get; set; } = [];

    /// <summary>Tells it from all other signs; its node's path unless it is set.</summary>
    public string UniqueID { get => field.Length > 0 ? field : Node.Path; set; } = "";

    private bool IsFree => _press is not { Running: true } && !Attention.IsTaken;

    /// <summary>Empty for what is played nowhere. Asking for a journey also tells the map that a home is to be chosen.</summary>
    public static string GetLocationFromActivity(PetActivityType activity)
    {
        if (activity != PetActivityType.Travel)
            return Managers.ActivityLauncher.ActivityMap.GetLocation(LauncherTypeOf(activity));
        Managers.LocationManager.SetDestinationData(DestinationKey.ChooseHome, true);
        return "PetsMap";
    }

    public static void PlayActivitySound(PetActivityType activity, string? data)
    {
        if (ActivityLabel.Of(activity, data).SpokenName is { IsNone: false } name)
            Managers.SoundManager.PlaySound(name);
    }

    /// <summary>Whether the child picks a pet first.</summary>
    public static bool IsPetActivity(PetActivityType activity) => activity is PetActivityType.Feed or PetActivityType.Dress
        or PetActivityType.Dance or PetActivityType.Wash or PetActivityType.Selfie or PetActivityType.PetDash
        or PetActivityType.SimonDance or PetActivityType.RainbowRush;

    public void OnSelect() => Press(picksPet: true);

    /// <summary>To be called when the pet was chosen already.</summary>
    public void OnSelectNoPetSelector() => Press(picksPet: false);

    public void ShowElevator()
    {
        if (IsFree)
            _press = Run(OpenElevator());
    }

    public void SetColor(PetActivityType activity) =>
        SetColor(ActivityLabel.Of(activity).ColorGroup is > 0 and var group && group < ActivityColors.Count
            ? ActivityColors[group]
            : Color.White);

    public void SetColor(Color color) => BackgroundImage?.Color = color;
    public void AnimateButton() => PopIn?.Pop();

    protected override void OnCreated()
    {
        Listen(SignalType.UnlocksUpdated, UpdateIcon);
        UpdateIcon();
        Icon?.VisibilityChanged += isVisible =>
        {
            if (isVisible)
                Tween.Wait(0.2f, AnimateButton);
        };
    }

    private static ActivityLauncherType LauncherTypeOf(PetActivityType activity) =>
        Managers.ActivityLauncher.ActivityMap.GetActivityType(activity);

    private static IEnumerator<Step> OpenElevator()
    {
        using var hold = Attention.Take();
        Managers.DialogManager.ShowAsync<DialogController>("ElevatorDialog", "",
            dialog => Managers.DialogManager.MoveToFront(dialog.Name));
        Managers.SoundManager.PlaySound("Elevator");
        yield return Step.Seconds(1);
    }

    private void UpdateIcon()
    {
        Icon?.Picture = ActivityType == PetActivityType.World
            ? SpriteLibrary.GetSprite(Data)
            : SpriteLibrary.GetSprite($"{ActivityType}{Data}") ?? SpriteLibrary.GetSprite(ActivityType.ToString());
        SetColor(ActivityType);
    }

    private void Press(bool picksPet)
    {
        AnimateButton();
        if (IsFree)
            _press = Run(Select(picksPet));
    }

    private IEnumerator<Step> Select(bool picksPet)
    {
        using var hold = Attention.Take();
        Managers.SoundManager.PlaySound("General_Button_Press");
        // The launcher adds which activity it is, once the child really goes there.
        WorldEnvironment.S_ReturnActivitySubID = Data;
        Habitat_Environment.S_NewPet = false;
        if (ActivityType == PetActivityType.None)
            yield break;

        // Also when they are empty: else the garden would take the rocket of an earlier sign for one of its beds.
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectorData, Data);
        Managers.LocationManager.SetDestinationData(DestinationKey.LocationData, LocationData);
        if (StationPress.LacksEgg(ActivityType))
        {
            if (_outOfEggs is not { Running: true })
                _outOfEggs = Run(StationPress.SayOutOfEggs());
            yield break;
        }

        PlayActivitySound(ActivityType, Data);
        yield return Step.Through(picksPet && IsPetActivity(ActivityType) ? PickPet() : LaunchWhenSaid());
    }

    private IEnumerator<Step> PickPet()
    {
        if (StationPress.LacksPetToDress(ActivityType))
            yield return Step.Through(StationPress.HatchPetToDress());
        else
            Managers.DialogManager.ShowAsync<PetSelectionDialog>("PetSelectionDialog", "Dialog",
                picker => picker.SetActivity(Launch, ActivityType));

        void Launch() =>
            Managers.ActivityLauncher.LaunchActivity(
                new(GetLocationFromActivity(ActivityType)) { Source = Source, IsWorldLaunch = true });
    }

    private IEnumerator<Step> LaunchWhenSaid()
    {
        yield return Step.Seconds(StationPress.AnnouncementSeconds);
        // The child may have taken the way out meanwhile.
        if (Attention.IsLeaving)
            yield break;
        StationPress.EmptyBoat(ActivityType);
        var info = new ActivityLaunchInfo(LauncherTypeOf(ActivityType)) { Source = Source, IsWorldLaunch = true };
        if (Data.Length > 0)
            info.DestinationData[DestinationKey.SelectorData] = Data;
        if (LocationData.Length > 0)
            info.DestinationData[DestinationKey.LocationData] = LocationData;
        Managers.ActivityLauncher.LaunchActivity(info);
    }
}
