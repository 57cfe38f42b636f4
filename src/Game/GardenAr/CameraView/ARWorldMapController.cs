using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// Finds the surfaces and fixed points of the room by their ids. A map of the room cannot be kept here, so what the child puts
/// into it stays for the visit.
/// </summary>
public sealed class ARWorldMapController : Component
{
    public required ARPlaneManager PlaneManager { get; set; }
    public required ARAnchorManager AnchorManager { get; set; }

    public static ARSession ArSession => ARSession.Current;
    public static bool IsSupported => false;

    public Listeners<Action> OnMapLoadedCallback { get; } = new();
    public Listeners<Action> OnMapSavedCallback { get; } = new();

    public ARPlane? GetPlane(ulong subId1, ulong subId2)
    {
        for (var i = 0; i < PlaneManager.Trackables.Count; i++)
        {
            if (PlaneManager.Trackables[i] is var plane && plane.TrackableId == new ARTrackableId(subId1, subId2))
                return plane;
        }

        return null;
    }

    public ARAnchor? GetAnchor(ulong subId1, ulong subId2)
    {
        for (var i = 0; i < AnchorManager.Trackables.Count; i++)
        {
            if (AnchorManager.Trackables[i] is var anchor && anchor.TrackableId == new ARTrackableId(subId1, subId2))
                return anchor;
        }

        return null;
    }

    /// <summary>The surface that was hit, if things can stand on it.</summary>
    public ARPlane? GetGround(in ARRaycastHit hit) =>
        GetPlane(hit.TrackableId.SubId1, hit.TrackableId.SubId2) is { Alignment: ARPlaneAlignment.HorizontalUp } ground
            ? ground
            : null;

    public void Initialize() { }

    public void Load() { }

    public IEnumerator<Step> Save(Action finished)
    {
        finished();
        yield break;
    }
}
