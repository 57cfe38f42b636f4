using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.Dance;

/// <summary>An instrument of the pets' band: it plays on a speaker in step with the music, and can be carried off it.</summary>
public sealed class DanceInstrument : Component
{
    private const float DragSmoothing = 0.4f;
    private const int DragOrder = 10;

    /// <summary>It is carried this much nearer to the camera, and made smaller so that it looks no larger for it.</summary>
    private const float DragNearerUnits = 14;
    private const float DragScale = 0.65f;

    private bool _dragging;
    private bool _playing;
    private Vector3 _targetPos;
    private Vector3 _startScale;
    private int _startSortValue;

    public required ClipPlayer SkeletonController { get; set; }

    /// <summary>As long as the loop of the music.</summary>
    [NamesClip(nameof(SkeletonController))] public string PlayAnim { get; set; } = "";

    /// <summary>What it does while it is carried.</summary>
    [NamesClip(nameof(SkeletonController))] public string IdleAnim { get; set; } = "";

    /// <summary>What it was built from.</summary>
    public InstrumentItem? InstrumentItem { get; set; }

    /// <summary>Asks the stage where the music is in its loop, in seconds. Without a stage it keeps its own time.</summary>
    public Func<double>? CurrentLoopTime { get; set; }

    /// <summary>The camera of the stage; the main one when none is given.</summary>
    public Camera? Cam { get; set; }

    /// <summary>It has left its speaker, which is to fall silent.</summary>
    public event Action<DanceInstrument>? PickedUp;

    /// <summary>
    /// It was let go at a place of the screen. The stage removes it, and builds a new one if a speaker is there.
    /// </summary>
    public event Action<DanceInstrument, Vector2>? Dropped;

    private Model? Figure => SkeletonController.Node.Find<Model>();

    public void OnPlaced()
    {
        Play(PlayAnim);
        _playing = true;
    }

    public void OnDragStart(Vector2 position)
    {
        (_dragging, _playing, _targetPos) = (true, false, Node.Position);
        Play(IdleAnim);
        Node.LocalScale = _startScale * DragScale;
        Figure?.Order = DragOrder;
        PickedUp?.Invoke(this);
    }

    public void OnDragUpdate(Vector2 position)
    {
        if ((Cam ?? Camera.Main) is { } camera && Node.Parent is { } speaker)
            _targetPos = camera.ScreenToWorld(new(position, camera.WorldToScreen(speaker.Position).Z - DragNearerUnits));
    }

    public void OnDragEnd(Vector2 position)
    {
        _dragging = false;
        Node.LocalScale = _startScale;
        Figure?.Order = _startSortValue;
        Dropped?.Invoke(this, position);
    }

    protected override void OnCreated() => (_startScale, _startSortValue) = (Node.LocalScale, Figure?.Order ?? 0);

    protected override void Update()
    {
        if (_dragging)
            Node.Position = MathUtils.SmoothedVector(Node.Position, _targetPos, DragSmoothing, Clock.DeltaSeconds);
        if (!_playing || CurrentLoopTime is not { } loopTime)
            return;

        // Only the music moves it on. That begins a beat after the first instrument is placed, and is below 0 until then.
        SkeletonController.Speed = 0;
        SkeletonController.Time = (float)Math.Max(loopTime(), 0);
    }

    private void Play(string clip)
    {
        SkeletonController.Speed = 1;
        SkeletonController.Play(clip);
    }
}
