namespace Pelmora.Frame.Touching;

/// <summary>Brings a pet to its node when it is asked to.</summary>
public interface IPetAttractor
{
    void Attract();
}

/// <summary>Shakes what the child sees.</summary>
public interface ICameraShake
{
    void Shake();
}

/// <summary>A location where pets live.</summary>
public interface IHabitatLocation
{
    Component Environment { get; }
}

/// <summary>What a habitat remembers of one of its touchables.</summary>
public sealed class HabitatTouchableData
{
    public string Tag = "";
    public string Setting = "";
}

/// <summary>Tells which touchable was activated.</summary>
public sealed class MyTouchableEvent : BoundEvent<Touchable>;

/// <summary>Tells where on the screen a drag begins or ends.</summary>
public sealed class MyStartDragEvent : BoundEvent<Vector2>;

/// <summary>Tells where on the screen a drag is, and how far it has come since the last time.</summary>
public sealed class MyDragEvent : BoundEvent<(Vector2 Position, Vector2 Delta)>;

/// <summary>
/// The base of everything in a scene that answers a finger: it bounces, sounds, and then does what the scene has bound.
/// </summary>
public class Touchable : Component
{
    public enum ActivateType
    {
        Tap,
        Touch,
        Swipe,
    }

    private Vector3 _originalScale = Vector3.One;

    /// <summary>Its name within the habitat, under which its setting is remembered.</summary>
    public string Tag { get; set; } = "";

    /// <summary>For the object's own use, such as the number of a drum.</summary>
    public int Id { get; set; }

    /// <summary>Answers when the finger goes down, and not on a tap.</summary>
    public bool ActOnTouch { get; set; }

    /// <summary>Is dragged itself, while other things let the finger drag the view.</summary>
    public bool AllowDrag { get; set; }

    /// <summary>Is tapped even through what stands before it.</summary>
    public bool IsSoughtAfter { get; set; }
    public bool Shake { get; set; }
    public ICameraShake? ShakeComponent { get; set; }
    public bool Bounce { get; set; }
    public Node? BounceObj { get; set; }
    public SoundId ActivateSound { get; set; }

    /// <summary>What touching it does.</summary>
    public MyTouchableEvent Action { get; } = new();
    public MyStartDragEvent OnStartDrag { get; } = new();
    public MyDragEvent OnDrag { get; } = new();
    public MyStartDragEvent OnEndDrag { get; } = new();

    /// <summary>Where on the screen it was last activated.</summary>
    public Vector2 TouchPosition { get; private set; }
    public ActivateType ActivatedBy { get; private set; }

    /// <summary>The environment of the habitat that it stands in, from its start on; none anywhere else.</summary>
    protected Component? Map { get; private set; }

    protected override void OnStart()
    {
        Map = Managers.LocationManager.GetCurrentLocation<IHabitatLocation>()?.Environment;
        _originalScale = BounceObj?.LocalScale ?? Vector3.One;
    }

    /// <summary>A tap at a place of the screen, which met the object at a point in the world.</summary>
    public virtual void Tap(Vector2 position, Vector3 hitPoint)
    {
        if (!ActOnTouch)
            Answer(position, hitPoint, ActivateType.Tap);
    }

    public virtual void Touch(Vector2 position, Vector3 hitPoint)
    {
        if (ActOnTouch)
            Answer(position, hitPoint, ActivateType.Touch);
    }

    public virtual void StartDrag(Vector2 position)
    {
        if (AllowDrag)
            OnStartDrag.Invoke(position);
    }

    public virtual void Drag(Vector2 position, Vector2 delta)
    {
        if (AllowDrag)
            OnDrag.Invoke((position, delta));
    }

    public virtual void EndDrag(Vector2 position)
    {
        if (AllowDrag)
            OnEndDrag.Invoke(position);
    }

    /// <summary>An override calls this one where what the scene has bound should happen.</summary>
    public virtual void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        (TouchPosition, ActivatedBy) = (position, type);
        Action.Invoke(this);
    }

    public virtual void PlayActivateSound() => Managers.SoundManager.PlaySound(ActivateSound, position: Node.Position);

    /// <summary>What the habitat should remember; a kind with a state of its own adds it as the setting.</summary>
    public virtual HabitatTouchableData GetTouchableData() => new() { Tag = Tag };
    public virtual void ApplySaveSettings(string setting) { }

    private void Answer(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        Find<IPetAttractor>()?.Attract();
        if (Shake)
            ShakeComponent?.Shake();
        if (Bounce && BounceObj.Exists())
            PlayBounce(BounceObj, () => Activate(position, hitPoint, type));
        else
            Activate(position, hitPoint, type);
        if (!ActivateSound.IsNone)
            PlayActivateSound();
    }

    /// <summary>Squashes the object; it does its work when it is at its flattest.</summary>
    private void PlayBounce(Node node, Action atFlattest)
    {
        node.LocalScale = _originalScale;
        var bounce = Tween.CreateSet("bounce");
        var track = bounce.AddTrack(1);
        track.AddScaleTo(node, _originalScale * 0.75f, 0.05f, EaseType.EaseOutQuad, atFlattest);
        track.AddScaleTo(node, _originalScale * 1.2f, 0.15f, EaseType.EaseOutQuad);
        track.AddScaleTo(node, _originalScale * 0.9f, 0.1f, EaseType.EaseOutQuad);
        track.AddScaleTo(node, _originalScale, 0.05f, EaseType.EaseOutQuad);
        bounce.Play();
    }
}
