/*
 * Prepares the room and opens what its stations lead to: an entry of Nav or the crafting dialog.
 * Whether there are trophies decides both where the wax collection leads and whether its plus
 * button shows. Where videos cannot play, their station is taken out before the base class
 * initialises.
 */
namespace Pelmora.Navigation.Studio;

/// <summary>The room where things are made.</summary>
public sealed class LabLocation : StudioLocation
{
    private const int MoldMakerEntry = 0;
    private const int CollectionEntry = 1;
    private const float VideoStationWidth = 5;

    /// <summary>The last one on the right.</summary>
    public required Node VideoStation { get; set; }
    public required LocationNav Nav { get; set; }

    /// <summary>Asks for a first cast.</summary>
    public required Node WaxCollectionPlusButton { get; set; }

    public override IReadOnlyList<string> SoundBundles => ["audio/lab", StationSounds, PickerSounds];

    /// <summary>
    /// Read anew at each use, so a first cast changes where the collection leads at once, but the
    /// plus button only at the next Enter.
    /// </summary>
    private static bool HasCasts => SaveUtil.Trophies.GetTrophies().Count > 0;

    /// <summary>An empty collection leads to where casts are made.</summary>
    public void GoToWaxCollection() => Nav.OnSelectNav(HasCasts ? CollectionEntry : MoldMakerEntry);

    /// <summary>The child chooses what to build.</summary>
    public void GoToCrafts()
    {
        // The intro stops even when Attention.IsOpening keeps the dialog from showing.
        StopIntroSound();
        if (!Attention.IsOpening)
            Managers.DialogManager.ShowAsync("CraftableSelectionDialog", "Dialog");
    }

    public void SelectLabVideos() => SelectVideos(Nav, "Lab");
    public void StopIntroSound() => StopIntro("LabLobby_Intro");

    public override void Terminate()
    {
        Env.Terminate();
        base.Terminate();
    }

    protected override void Initialize()
    {
        Log.Message($"Init Habitat: {Name}");
        if (!CanPlayVideos)
        {
            VideoStation.IsSwitchedOn = false;
            // Closes up the place of the hidden station: an edge at X = 20 moves to 15.
            Env.RightEdge.Position -= Vector3.UnitX * VideoStationWidth;
        }

        base.Initialize();
    }

    protected override void Enter()
    {
        WaxCollectionPlusButton.IsSwitchedOn = !HasCasts;
        EnterAndSay("LabLobby_Intro");
    }

    protected override void Exit(bool back) => Exited();
}
