/*
 * Runs the map on which the child travels to an island or picks one as the home of a pet.
 * Initialize sinks the islands and the platform, InitializeAsync reads from the destination data
 * whether a pet has come along, and Enter lifts everything in turn. When the rise is over, Greet
 * shows the egg count and speaks. A tap goes through OnTap to SelectZone, which stores the choice
 * and travels on. _petHome decides on the platform and the spoken line, _activePetId on whether a
 * home is saved.
 */
using System.Globalization;

namespace Pelmora.Pets.Homes;

/// <summary>The islands on which pets live, and that of the hatchery. A pet may be brought here to choose its home.</summary>
public sealed class PetsMapLocation : LocationController
{
    private const string Hatchery = "Hatchery";
    private const string RiseTag = "PetMap";
    private static readonly Vector3 ZoneRise = new(0, 20, 0);
    private static readonly Vector3 PlatformRise = new(0, 12, 0);
    private static readonly SoundId ChooseHomeLine = "PetsLobby_ChooseHome";
    private static readonly SoundId HaveEggLine = "PetsLobby_HaveEgg";
    private static readonly SoundId IntroLine = "PetsLobby_Intro";

    private bool _petHome;

    /// <summary>Empty unless a pet stands here and chooses.</summary>
    private string _activePetId = "";

    public required Camera Cam { get; set; }

    /// <summary>The last one rises first.</summary>
    public IReadOnlyList<PetZone> Zones { get; set; } = [];
    public required Node ZonesContainer { get; set; }
    public required Node PetPlatform { get; set; }

    /// <summary>The parent of the pet's body.</summary>
    public required Node PetTarget { get; set; }
    public required Node PetHomeMessage { get; set; }

    public override bool ShowBars => false;
    public override string Parent => "World";
    public override IReadOnlyList<string> SoundBundles => ["audio/pets"];
    protected override IReadOnlyList<InvType> ItemKinds => [InvType.PetPart];

    private static int NewEggs => Managers.RewardManager.NewEggs;
    private IEnumerable<PetZone> Hatcheries => Zones.Where(zone => zone.Id == Hatchery);

    protected override void Initialize()
    {
        // Enter lifts by the same vector, so the two uses must stay in step. Both moves are
        // relative, which lets InitForPet shift ZonesContainer sideways in between.
        foreach (var zone in Zones)
            zone.Node.Position -= ZoneRise;
        PetPlatform.Position -= PlatformRise;
        PetHomeMessage.IsSwitchedOn = false;
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(LoadContent());
        _petHome = LocationStateInfo.Get(DestinationKey.ChooseHome);
        var petId = LocationStateInfo.Get(DestinationKey.PetId);
        if (_petHome && petId.Length > 0)
            InitForPet(petId);
    }

    protected override void Enter()
    {
        // Taps count from here on, not only once the islands have come to rest.
        Listen(Managers.InputManager.Taps, OnTap);
        var rise = Tween.CreateSet(RiseTag, Greet);
        for (var i = Zones.Count - 1; i >= 0; i--)
        {
            // Without new eggs the hatchery gets no track, but the other islands keep their
            // delays, as these follow from the index alone.
            if (Zones[i].Id == Hatchery && NewEggs == 0)
            {
                Zones[i].Node.IsSwitchedOn = false;
                continue;
            }

            // With five islands the last one waits 1 * 0.3 + 0.5 = 0.8 seconds and the first one 5
            // * 0.3 + 0.5 = 2.
            rise.AddTrack(i).AddWait((Zones.Count - i) * 0.3f + 0.5f);
            rise.AddTrack(i).AddLocalMoveBy(Zones[i].Node, ZoneRise, 0.8f, EaseType.EaseOutBack);
        }

        if (_petHome)
        {
            // The islands use the tracks below Zones.Count, so this one is free. The wait equals
            // that of the first island, and both start together.
            rise.AddTrack(Zones.Count).AddWait(Zones.Count * 0.3f + 0.5f);
            rise.AddTrack(Zones.Count).AddMoveBy(PetPlatform, PlatformRise, 1, EaseType.EaseOutCubic);
        }
        else
        {
            Managers.DialogManager.ShowAsync("RewardFillDialog", "Perspective");
            Managers.DialogManager.ShowAsync("QuickNavDialog", "Standard");
        }

        rise.Play();
        Entered();
    }

    protected override void Exit(bool back)
    {
        Tween.Kill(RiseTag);
        StopListening(Managers.InputManager.Taps, OnTap);
        Exited();
    }

    private void InitForPet(string petId)
    {
        // An unknown id leaves _activePetId empty, so a tap then only travels and assigns nothing.
        if (Managers.PetBuilder.GetUserPet(petId) is not { } pet)
        {
            Log.Error($"No pet definition found for petId = {petId}!");
            return;
        }

        (_activePetId, PetPlatform.IsSwitchedOn, DisableNavigation) = (petId, true, true);
        if (Managers.PetBuilder.InstantiatePet(pet, PetTarget) is not { } body)
        {
            Log.Error($"Error instantiating pet for petId = {petId}!");
            return;
        }

        (body.LocalScale, body.LocalPosition, body.LocalRotation) = (new(4), Vector3.Zero, Quaternion.Identity);
        if (body.Find<Character>()?.DragEnvObject?.ShadowManager?.Sprite is { } shadow)
            (shadow.Order, shadow.Color) = (110, new(0.04f, 0.14f, 0.03f, 0.3f));

        ZonesContainer.Position = new(2.8f, 0, 0);
        // Nobody can live in the hatchery, so it is no choice here. Enter may still move it when
        // there are eggs, but does not switch it on again.
        foreach (var zone in Hatcheries)
            zone.Node.IsSwitchedOn = false;
        PetHomeMessage.IsSwitchedOn = true;
    }

    private void Greet()
    {
        var hasEggs = ShowBadges();
        // The open dialog only suppresses the spoken line; the badges are already up by then.
        if (!Managers.DialogManager.IsActiveUI("LockerRockerDialog"))
            OpeningSFX(hasEggs);
    }

    private bool ShowBadges()
    {
        if (NewEggs <= 0)
            return false;
        foreach (var zone in Hatcheries)
            zone.ShowBadge(BadgeType.Count, NewEggs.ToString(CultureInfo.InvariantCulture));
        // Eggs without a hatchery among the zones do not count, so the line about them is not
        // spoken.
        return Hatcheries.Any();
    }

    /// <summary>
    /// Choosing a home goes before eggs when both apply. The call passes a line and so is not the
    /// Greet without parameters, which leads here.
    /// </summary>
    private void OpeningSFX(bool hasEggs) => this.Greet(_petHome ? ChooseHomeLine : hasEggs ? HaveEggLine : IntroLine);

    private void OnTap(Vector2 position)
    {
        var point = Cam.ScreenToWorld(new(position, 0));
        var found = FlatWorld.Current.At(new(point.X, point.Y));
        foreach (var zone in Zones)
        {
            Log.Message($"Checking Zone: {zone.Id}");
            if (found != zone.Collider)
                continue;
            SelectZone(zone);
            return;
        }
    }

    private void SelectZone(PetZone zone)
    {
        Log.Message($"Selected Zone: {zone.Id}");
        TouchPulse.Pulse(Managers.InputManager.LastTouch);
        // Any other id gets the touch pulse, but no sound, press or journey.
        if (zone.Id is not ("HabitatBeach" or Hatchery or "HabitatJungle" or "HabitatCave"))
            return;
        Managers.SoundManager.PlaySound(zone.TapSound);
        zone.ButtonAnim.PressRelease();

        var (locations, petId) = (Managers.LocationManager, _activePetId);
        // Saved before the journey, so the new home stands even if GoTo reports no success.
        if (petId.Length > 0)
            Managers.PetBuilder.SetHabitatAssignment(petId, zone.Id, save: true);
        locations.SetDestinationData(DestinationKey.FocusPet, petId);
        locations.SetDestinationData(DestinationKey.FromOverworld, true);
        locations.GoTo(zone.Id, success =>
        {
            // OfHabitat is read only in the callback, after a successful journey, while the pet is
            // the one captured at the tap.
            if (success && petId.Length > 0)
                (EnvironmentMap.OfHabitat as Habitat_Environment)?.NewPetAssignment(petId);
        });
    }
}
