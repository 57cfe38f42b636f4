/*
 * Takes a habitat from loading to saving. Initialize starts LoadSaveData, which holds back
 * base.Initialize until the save or the default layout is there, because InitializeAsync hands
 * _saveData to the environment. Enter picks a pet to focus on and loads the menu before it enters
 * the environment; Exit writes the state of objects and touchables and ends the environment. The
 * written file is read only when the child does not come from the overworld; from there, the
 * default layout is set out.
 */
namespace Pelmora.WorldProps.Habitats;

/// <summary>
/// A home of the pets. It sets out the toys as they were left, or as they are at first, and keeps them when the child goes.
/// </summary>
public sealed class HabitatLocation : LocationController, IHabitatLocation
{
    private const string MenuName = "PetActivityDialog";
    private const float FocusRange = 100;

    private HabitatSaveData? _saveData;
    /// <summary>
    /// Kept apart from _saveData, which may still be null after loading; a wait for _saveData
    /// itself would then never end.
    /// </summary>
    private bool _saveDataLoaded;
    private bool _arriveFromOverworld;

    public required Habitat_Environment Env { get; set; }
    public required string HabitatName { get; set; }
    public ActivityAnalytics ActivityAnalytics { get; set; } = new();

    public string SaveFileName => "HabitatSave_" + HabitatName;
    public override bool ShowBars => false;
    public override string Parent => "PetsMap";
    public override IReadOnlyList<string> SoundBundles =>
        ["audio/pets", "audio/habitats", "audio/activities", "audio/world/shared_world_sounds"];

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.PetPart, InvType.PetActivity];

    Component IHabitatLocation.Environment => Env;

    private static string SaveFolder => Data.PDP_PATH + "GameSave/";

    protected override void Initialize()
    {
        Log.Message($"Init Habitat: {Name}");
        _arriveFromOverworld = LocationStateInfo.Get(DestinationKey.FromOverworld);
        // The way home leads to where the child has left the world, and not to the sign of what it has just played here.
        if (!_arriveFromOverworld)
            WorldEnvironment.ForgetStation();
        Run(LoadSaveData());
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        var start = Clock.Seconds;
        Log.Message($"==>* HabitatLocation: START  {start}");
        yield return Step.Through(LoadContent());
        yield return Step.Through(Env.Initialize());
        Env.PlaceObjects(_saveData);
        Env.SetTouchables(_saveData);
        Log.Message($"==>* HabitatLocation: END  Time: {Clock.Seconds}  Delta: {Clock.Seconds - start}");
    }

    protected override void Enter()
    {
        var petId = LocationStateInfo.Get(DestinationKey.FocusPet);
        // The nearest pet within 100 units of the camera steps in for a missing id; with none
        // there either, the id is empty and no menu is shown.
        if (string.IsNullOrEmpty(petId))
            petId = Env.GetClosestCharacter(Env.EnvCam.Node.Position, FocusRange, filterEngaged: true)?.Id ?? "";

        ActivityAnalytics.StartActivity();
        if (petId.Length == 0)
        {
            EnterEnvironment();
            return;
        }

        Env.SetFocusPet(petId);
        Managers.DialogManager.ShowAsync<PetActivity_Ctrl>(MenuName, "Standard", loaded: menu =>
        {
            // A null menu does not stop the entry: the environment is then entered without it.
            Env.ActivityDialog = menu;
            menu?.SetEnvironment(Env);
            EnterEnvironment();
        });
    }

    protected override void Exit(bool back)
    {
        ActivityAnalytics.EndActivity();
        Managers.LocationManager.SetDestinationData(DestinationKey.FromHabitat, HabitatName);
        if (Managers.DialogManager.GetDialog(MenuName) is { IsExiting: false })
            Managers.DialogManager.Remove(MenuName);
        // Must come before Env.Terminate, since the state is read from the objects and touchables
        // of Env.
        SaveHabitatState();
        Env.Terminate();
        Exited();
    }

    private IEnumerator<Step> LoadSaveData()
    {
        Log.Message("Loading Save Data.");
        // A failed result with no data makes FinishLoadSaveData take the default, without a look
        // for the file.
        if (_arriveFromOverworld)
            FinishLoadSaveData(null, success: false);
        else
            Data.LoadDataAsync<HabitatSaveData>(SaveFolder, SaveFileName + ".txt", binary: false, FinishLoadSaveData);

        while (!_saveDataLoaded)
        {
            Log.Message("waiting to load save data.");
            yield return Step.NextFrame;
        }

        // Reached with null only when the default is missing as well; the location goes on, and
        // Env gets null for its layout.
        if (_saveData == null)
            Log.Error("Unable to Load Habaitat Save Data.");
        base.Initialize();
    }

    private void FinishLoadSaveData(HabitatSaveData? data, bool success)
    {
        if (data != null && success)
            _saveData = data;
        else
            LoadDefaultSave();
        _saveDataLoaded = true;
        _saveData?.Print();
    }

    private void LoadDefaultSave()
    {
        Log.Message("Loading Default Save Data.");
        _saveData = Data.LoadFromResources<HabitatSaveData>(SaveFileName);
        if (_saveData == null)
            Log.Error("Could not load Habaitat Save Data.");
    }

    private void EnterEnvironment()
    {
        Log.Message("Entering Habitat Location.");
        Env.Enter(() => Entered());
    }

    private void SaveHabitatState()
    {
        // The stacks are collapsed before the objects are read, so the data shows them as they are
        // afterwards.
        Env.CollapseAllStacksInstant();
        var state = new HabitatSaveData
        {
            Objects = [.. Env.EnvObjects.Select(obj => obj.GenerateObjectData())],
            Touchables = [.. Env.Touchables.Values.Select(touchable => touchable.GetTouchableData())],
        };
        // Both lists are filled by now, so the writing does not need Env any more, which Exit
        // terminates next.
        Data.WriteDataAsync(state, SaveFolder, SaveFileName + ".txt", binary: false, null);
    }
}
