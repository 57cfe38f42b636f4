using Pelmora.Startup;

namespace Pelmora.World;

/// <summary>Where the child begins in the world: where it was sent, where it was last, or somewhere new.</summary>
public sealed class WorldStart(WorldEnvironment world, WorldCamera camera)
{
    private const int SessionsUntilRandomStart = 4;

    private static Chance Chance => App.Current.Get<Chance>();

    public IEnumerator<Step> GoToStart()
    {
        foreach (var place in StartPlaces())
        {
            camera.CameraPosition = place;
            yield return Step.NextFrame;
        }

        // The one second of the way to a new pet is too short to load another district in.
        if (WorldEnvironment.AwaitsNewPet && world.DistrictAt(camera.CameraPosition) != District.MainStreet)
            camera.CameraPosition = WorldEnvironment.NewPetView with { Z = District.ViewDepth };
    }

    /// <summary>The last place counts. Each search for a sign begins at the place before.</summary>
    private IEnumerable<Vector3> StartPlaces()
    {
        // Whoever has closed the game after printing a figure still sees it come out of the machine.
        if (WorldEnvironment.CameraLocation == default && WorldEnvironment.S_ReturnActivity == PetActivityType.None
            && HasFigureInPrinter())
            WorldEnvironment.S_ReturnActivity = PetActivityType.Pixel;
        if (RememberedOrFirstPlace() is { } place)
            yield return place;

        if (WorldEnvironment.S_ReturnActivity is not PetActivityType.None and var activity
            && world.ActivityLocations.GetNearestActivity(activity, camera.CameraPosition) is { } nearest)
        {
            WorldEnvironment.S_ReturnActivity = PetActivityType.None;
            yield return activity == PetActivityType.Pixel && FindChangedFigure() is { } figure
                ? new(figure.X, figure.Y + WorldEnvironment.HeightAboveStation, District.ViewDepth)
                : ReturnTo(nearest);
        }

        if (WorldEnvironment.S_ReturnActivityID is { Length: > 0 } id)
        {
            var subId = WorldEnvironment.S_ReturnActivitySubID;
            if (world.ActivityLocations.GetActivity(id, subId, camera.CameraPosition) is not { } station)
                yield break;
            WorldEnvironment.S_ReturnActivityID = "";
            yield return ReturnTo(station);
        }
        else if (world.WorldFocusPointLookup.TryGetWorldFocusPoint(WorldEnvironment.S_WorldFocusPointID) is { } point)
        {
            WorldEnvironment.S_WorldFocusPointID = "";
            yield return point.Location;
        }
    }

    private static bool HasFigureInPrinter()
    {
        var save = Managers.SaveManager.WorldSave;
        return save.PixelArtSaves.Take(WorldEnvironment.PixelArtMaxCount).Any(
            id => !save.HasVectorEntryForId(id) && Managers.ArtOrganizer.GetCreatedPixelPage(id)?.Thumb?.Texture != null);
    }

    /// <summary>
    /// One that stood in the world before does not come out of the printer again: it is where the child has put it.
    /// </summary>
    private Vector3? FindChangedFigure()
    {
        var save = Managers.SaveManager.WorldSave;
        return Managers.ArtOrganizer.GetSelectedPixelArt() is { PageId: var id } && save.HasVectorEntryForId(id)
            && save.GetWorldVectorForId(id) is var place && world.IsInADistrict(place)
            ? place
            : null;
    }

    private Vector3? RememberedOrFirstPlace()
    {
        var isClass = Managers.AccountManager.IsEducationAccount;
        if (WorldEnvironment.CameraLocation.LengthSquared() is >= 1e-10f and < float.PositiveInfinity)
        {
            if (isClass && TitleSplashLocation.ReturnedToTitle)
                (WorldEnvironment.CameraLocation, TitleSplashLocation.ReturnedToTitle) =
                    (world.ExtraStartPositions[0].Position, false);
            return WorldEnvironment.CameraLocation;
        }

        if (!TutorialManager.ForcedTutorialComplete || Managers.SaveManager.DeviceSave.SessionCount < SessionsUntilRandomStart)
            return null;
        if (isClass)
            return WorldEnvironment.CameraLocation = world.ExtraStartPositions[0].Position;
        Node[] starts = [.. world.StartPositions, .. world.ExtraStartPositions];
        return starts[Chance.Range(0, starts.Length)].Position;
    }

    /// <summary>The camera keeps its distance: at the station's own depth it would stand inside the scenery.</summary>
    private Vector3 ReturnTo(ActivityWorldLocation station)
    {
        world.TargetPetPosition = station.PetAnchorPosition;
        return new(station.Location.X, station.Location.Y + WorldEnvironment.HeightAboveStation, District.ViewDepth);
    }
}
