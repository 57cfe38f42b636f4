using Pelmora.Startup;

namespace Pelmora.World;

// Where the camera begins. Whoever sends the child to the world says so beforehand; a world that is there is panned instead.
public sealed partial class WorldEnvironment
{
    private const float HeightAboveStation = 5;
    private const int SessionsUntilRandomStart = 4;

    /// <summary>The kind of activity that the child comes back from.</summary>
    public static PetActivityType S_ReturnActivity { get => Kept.ReturnActivity; set => Kept.ReturnActivity = value; }

    /// <summary>The station that the child comes back from.</summary>
    public static string S_ReturnActivityID { get => Kept.ReturnActivityId; set => Kept.ReturnActivityId = value; }
    public static string? S_ReturnActivitySubID { get => Kept.ReturnActivitySubId; set => Kept.ReturnActivitySubId = value; }

    /// <summary>A <see cref="WorldFocusPoint"/> to begin at.</summary>
    public static string S_WorldFocusPointID { get => Kept.FocusPointId; set => Kept.FocusPointId = value; }

    /// <summary>Where the camera was last, or is to begin; zero for nowhere.</summary>
    public static Vector3 CameraLocation { get => Kept.CameraLocation; set => Kept.CameraLocation = value; }

    public required ActivityLocations ActivityLocations { get; set; }
    public required WorldFocusPointLookup WorldFocusPointLookup { get; set; }

    /// <summary>A child who knows the world begins at any of these.</summary>
    public required IReadOnlyList<Node> StartPositions { get; set; }

    /// <summary>More of them. A class always begins at the first.</summary>
    public required IReadOnlyList<Node> ExtraStartPositions { get; set; }

    /// <summary>The next visit begins there, and not at the sign by which the child has left or that it has only touched.</summary>
    public static void BeginAt(Vector3 place)
    {
        (CameraLocation, Kept.IsSent) = (place, true);
        ForgetStation();
    }

    /// <summary>The next visit begins where the last one has ended, or at a focus point, and at no sign.</summary>
    public static void ForgetStation() => (S_ReturnActivity, S_ReturnActivityID) = (PetActivityType.None, "");

    private IEnumerator<Step> GoToStart()
    {
        foreach (var place in StartPlaces())
        {
            CameraPosition = place;
            yield return Step.NextFrame;
        }

        // The one second of the way to a new pet is too short to load another district in.
        if (AwaitsNewPet && DistrictAt(CameraPosition) != District.MainStreet)
            CameraPosition = NewPetView with { Z = District.ViewDepth };
    }

    /// <summary>Each overrides those before it, and is looked for from there.</summary>
    private IEnumerable<Vector3> StartPlaces()
    {
        if (RememberedOrFirstPlace() is { } place)
            yield return place;

        if (S_ReturnActivity != PetActivityType.None && ActivityLocations.GetNearestActivity(S_ReturnActivity, CameraPosition) is { } nearest)
        {
            S_ReturnActivity = PetActivityType.None;
            yield return ReturnTo(nearest);
        }

        if (S_ReturnActivityID is { Length: > 0 } id)
        {
            if (ActivityLocations.GetActivity(id, S_ReturnActivitySubID, CameraPosition) is not { } station)
                yield break;
            S_ReturnActivityID = "";
            yield return ReturnTo(station);
        }
        else if (WorldFocusPointLookup.TryGetWorldFocusPoint(S_WorldFocusPointID) is { } point)
        {
            S_WorldFocusPointID = "";
            yield return point.Location;
        }
    }

    private Vector3? RememberedOrFirstPlace()
    {
        var isClass = Managers.AccountManager.IsEducationAccount;
        if (CameraLocation.LengthSquared() is >= 1e-10f and < float.PositiveInfinity)
        {
            if (isClass && TitleSplashLocation.ReturnedToTitle)
                (CameraLocation, TitleSplashLocation.ReturnedToTitle) = (ExtraStartPositions[0].Position, false);
            return CameraLocation;
        }

        if (!TutorialManager.ForcedTutorialComplete || Managers.SaveManager.DeviceSave.SessionCount < SessionsUntilRandomStart)
            return null;
        if (isClass)
            return CameraLocation = ExtraStartPositions[0].Position;
        Node[] starts = [.. StartPositions, .. ExtraStartPositions];
        return starts[Chance.Range(0, starts.Length)].Position;
    }

    /// <summary>The camera keeps its distance: at the station's own depth it would stand inside the scenery.</summary>
    private Vector3 ReturnTo(ActivityWorldLocation station)
    {
        TargetPetPosition = station.PetAnchorPosition;
        return new(station.Location.X, station.Location.Y + HeightAboveStation, District.ViewDepth);
    }

    /// <summary>What outlives a visit.</summary>
    private sealed class Steering
    {
        public WorldEnvironment? World { get; set; }
        public PetActivityType ReturnActivity { get; set; }
        public string ReturnActivityId { get; set; } = "";
        public string? ReturnActivitySubId { get; set; }
        public string FocusPointId { get; set; } = "";
        public Vector3 CameraLocation { get; set; }

        /// <summary>The child was led there, to do or to see something.</summary>
        public bool IsSent { get; set; }
    }
}
