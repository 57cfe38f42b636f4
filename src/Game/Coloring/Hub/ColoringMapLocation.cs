/*
 * Prepares the drawing room and puts the camera where the visit should begin. InitializeAsync
 * hides the film station if videos cannot play, then sets up the environment and the content, and
 * reads an optional start position from the location state. Enter uses the two fields filled
 * there, so it must run afterwards.
 */
using System.Globalization;

namespace Pelmora.Coloring.Hub;

/// <summary>The studio's room for everything that is drawn and coloured.</summary>
public sealed class ColoringMapLocation : StudioLocation
{
    private const int VideoStation = 4;
    private const int BesideVideoStation = 3;

    private float _startPos;
    private bool _useAltStartPos;

    public required LocationNav Nav { get; set; }

    /// <summary>The fifth shows films and is the last on the left; the fourth stands beside it.</summary>
    public required IReadOnlyList<Node> StationContainers { get; set; }

    public override IReadOnlyList<string> SoundBundles => [DrawingContent.Sounds, StationSounds, PickerSounds];

    protected override IReadOnlyList<InvType> ItemKinds => [.. DrawingContent.Kinds, InvType.PetPart];

    public void SelectHowToDrawVideos() => SelectVideos(Nav, "HowToDraw");

    protected override IEnumerator<Step> InitializeAsync()
    {
        CheckSDKVideoSupport();
        yield return Step.Through(Env.Initialize());
        yield return Step.Through(LoadContent());

        var asked = LocationStateInfo.Get(DestinationKey.StartPos);
        // Zero, NaN and infinity are not normal numbers, so "0" or text that is no number leaves
        // the start as it is, while "-3.5" is read alike in any language setting.
        _useAltStartPos = float.TryParse(asked, CultureInfo.InvariantCulture, out _startPos) && float.IsNormal(_startPos);
        if (_useAltStartPos)
            Log.Message(string.Create(CultureInfo.InvariantCulture, $"Using Alternate start position of: {_startPos}"));
    }

    protected override void Enter()
    {
        if (_useAltStartPos)
        {
            LocationStateInfo.Set(DestinationKey.CameraPos, _startPos);
            Env.EnvCam.Node.Position = new(_startPos, 1.8f, 0);
        }

        Env.Enter(() =>
        {
            Entered();
            Log.Warning("Coloring Location Entered", isRoutine: true);
        });
    }

    protected override void Exit(bool back)
    {
        // Going onward keeps the bundle loaded; the library, for one, lists it too.
        if (back)
            Managers.SoundManager.UnloadAudioBundle(DrawingContent.Sounds);
        base.Exit(back);
    }

    private void CheckSDKVideoSupport()
    {
        if (CanPlayVideos)
            return;
        StationContainers[VideoStation].IsSwitchedOn = false;
        // Closes the gap: with the stations at x = -20 and -14, the edge moves right by -14 -
        // (-20) = 6.
        Env.LeftEdge.Position += Vector3.UnitX
            * (StationContainers[BesideVideoStation].Position.X - StationContainers[VideoStation].Position.X);
    }
}
