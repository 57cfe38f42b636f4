using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.GardenAr.Garden;

/// <summary>
/// A bottle of little flowers of the shape that will grow from them. It pours when it is shaken over the pot.
/// </summary>
public sealed class GardeningFertilizer : GardenTool
{
    private const float Reach = 1600;
    private const float Deepest = 800;
    private const float MovementPerGrain = 20;
    private const int MostGrains = 20;

    /// <summary>How near a bottle comes that is held: no label of another one sticks out of it then.</summary>
    private const float HeldDepth = -200;

    private KivTween.Set? _moving;
    private float _originalScale = 1;
    private float _gentleWay;
    private bool _readyToPour;
    private bool _isActive = true;

    public GardeningFertilizerType Type { get; set; }

    /// <summary>All that is seen of it. Without it the bottle can still be taken.</summary>
    public required Node Looks { get; set; }
    public required Node Shadow { get; set; }

    /// <summary>It stays on as long as the bottle stands.</summary>
    public required Node Cork { get; set; }

    /// <summary>Where the flowers come out.</summary>
    public required Node Mouth { get; set; }

    /// <summary>What has fallen into the pot so far.</summary>
    public required StrewnFlowers Strewn { get; set; }

    /// <summary>The bottle, and the flower on its label.</summary>
    public required Drawable BottleImage { get; set; }
    public required Drawable IconImage { get; set; }
    public IReadOnlyList<Particles> ParticleSystems { get; set; } = [];

    /// <summary>The petals on its label and of what it pours are of its own colour.</summary>
    public Color FlowerColor { get; set; }

    public Action<GardeningFertilizer>? OnBeginDrag { get; set; }
    public Action<GardeningFertilizer>? OnEndDrag { get; set; }

    /// <summary>Gets the type and how much of it.</summary>
    public Action<GardeningFertilizerType, float>? OnPourCallback { get; set; }

    public void OnDragStart(PointerEvent eventData)
    {
        if (IsDragging || !_isActive)
            return;
        _moving?.Kill();
        IsDragging = true;
        // It may still be dark from the bottle that was in use before.
        BottleImage.Color = IconImage.Color = Color.White;
        OnBeginDrag?.Invoke(this);
        Node.Position += new Vector3(0, 0, -5);
        Grab(eventData);
        _moving = Tween.CreateSet("Pour", () => _readyToPour = true);
        _moving.AddTrack(0).AddLocalRotateTo(Node, new(0, 0, 120), 0.2f, EaseType.EaseInOutCubic);
        _moving.AddTrack(1).AddScaleTo(Node, _originalScale * 1.1f, 0.2f, EaseType.EaseInOutCubic);
        _moving.Play();
        Stand(false);
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (!IsDragging || !_isActive)
            return;
        Pull(eventData);
        if (!IsInZone || !_readyToPour)
            return;
        // Careful hands shake gently, so what is too little for a grain adds up until it makes one.
        var way = eventData.Movement.Length();
        if (way < MovementPerGrain)
            way = _gentleWay += way;
        var count = (int)MathF.Min(way / MovementPerGrain, MostGrains);
        if (count < 1)
            return;
        _gentleWay = 0;
        OnPourCallback?.Invoke(Type, count);
        Strew(Mouth.Position, count);
    }

    public void OnDragEnd(PointerEvent? eventData)
    {
        if (!IsDragging || !_isActive)
            return;
        OnEndDrag?.Invoke(this);
        IsDragging = _readyToPour = false;
        _moving?.Kill();
        _moving = Tween.CreateSet("Return", () => Stand(true));
        _moving.AddTrack(0).AddLocalRotateTo(Node, default, 0.3f, EaseType.EaseInOutCubic);
        _moving.AddTrack(1).AddLocalMoveTo(Node, Vector3.Zero, 0.3f, EaseType.EaseInOutCubic);
        _moving.AddTrack(2).AddScaleTo(Node, _originalScale, 0.3f, EaseType.EaseInOutCubic);
        _moving.Play();
    }

    /// <summary>Back to its place on the shelf.</summary>
    public void Reset()
    {
        _moving?.Kill();
        _isActive = true;
        BottleImage.Color = IconImage.Color = Color.White;
        (Node.LocalPosition, Node.LocalAngles, Node.LocalScale) = (Vector3.Zero, default, new(_originalScale));
        StayHere();
        IsDragging = _readyToPour = false;
        Stand(true);
    }

    /// <summary>Lets its flowers fall into the pot.</summary>
    public void Strew(Vector3 mouth, int count)
    {
        foreach (var particles in ParticleSystems)
            Strewn.Strew(particles, mouth, count);
    }

    public void SetActive(bool isActive) => _isActive = isActive;

    /// <summary>Goes darker or lighter, towards a grey.</summary>
    public void TintTo(float tint, float t)
    {
        if (IsDragging)
            return;
        var target = new Color(tint, tint, tint);
        BottleImage.Color = Color.Lerp(BottleImage.Color, target, Math.Clamp(t, 0, 1));
        IconImage.Color = Color.Lerp(IconImage.Color, target, Math.Clamp(t, 0, 1));
    }

    protected override void OnCreated() => _originalScale = Node.LocalScale.X;

    protected override void OnStart()
    {
        if (EventTrigger != null)
        {
            Listen(EventTrigger.Click, OnClick);
            Listen(EventTrigger.BeginDrag, OnDragStart);
            Listen(EventTrigger.Drag, OnDrag);
            Listen(EventTrigger.EndDrag, OnDragEnd);
        }

        foreach (var particles in ParticleSystems)
            particles.OwnMaterials()[0].Set("_ColorPrimary", FlowerColor);
        IconImage.OwnMaterials()[0].Set("_ColorPrimary", FlowerColor);
        StayHere();
        Node.IsSwitchedOn = Managers.AssetManager.IsReleased(Type.ToString(), AssetManager.AssetSetType.Gardening);
    }

    /// <summary>A tap pours nothing, but the bottle rattles.</summary>
    private void OnClick(PointerEvent eventData)
    {
        if (IsDragging || !_isActive || _moving is { Active: true })
            return;
        this.PlayOwnSound("Gardening_Pot_Select");
        _moving = Tween.CreateSet("Rattle");
        var track = _moving.AddTrack(0);
        track.AddLocalRotateTo(Node, new(0, 0, 14), 0.07f, EaseType.EaseOutQuad);
        track.AddLocalRotateTo(Node, new(0, 0, -14), 0.12f, EaseType.EaseInOutCubic);
        track.AddLocalRotateTo(Node, default, 0.09f, EaseType.EaseInOutCubic);
        _moving.Play();
    }

    protected override void Update()
    {
        if (IsDragging)
            Follow(Reach, Deepest);
    }

    private void Stand(bool stands)
    {
        Shadow.IsSwitchedOn = Cork.IsSwitchedOn = stands;
        Looks.LocalPosition = new(0, 0, stands ? 0 : HeldDepth);
    }
}
