using Pelmora.Engine.Interface.Pointers;
using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.GardenAr.Garden;

/// <summary>A plant as it stands in a pot, a bed or a room, with all that it answers to.</summary>
public sealed class GardeningPlant : Component, IResizable
{
    private const float SmallestScale = 0.4f;
    private const float LargestScale = 10;
    private const float BreadthOfPot = 0.28f;

    private GardeningPlantPrefab? _plantObject;
    private List<GardeningFlower>? _flowers;
    private Node? _dirt;

    public required Collider Collider { get; set; }
    public required PointerEvents Trigger { get; set; }
    public required Node ShineEffect { get; set; }
    public required Node SpawnEffect { get; set; }
    public required Node DespawnEffect { get; set; }
    public required Node RevealEffect { get; set; }
    public required Node SproutEffect { get; set; }

    /// <summary>Shows that it is chosen.</summary>
    public Node? DragImage { get; set; }

    /// <summary>Body and dirt hang on it.</summary>
    public required Node OffsetTransform { get; set; }

    public Node AttachTransform => OffsetTransform;

    /// <summary>The same object that pot and screen hold; none before the plant is built.</summary>
    public GardeningPlantData? Data { get; private set; }
    public bool IsAdult => Data?.Growth == Stage.Grown;

    /// <summary>Its turn in degrees, 0 to 360.</summary>
    public float Rotation
    {
        get => _plantObject.Exists() ? Angles.Full(_plantObject.Node.LocalAngles.Y) : 0;
        set
        {
            if (_plantObject.Exists())
                _plantObject.Node.LocalAngles = new(0, value, 0);
        }
    }

    /// <summary>A mirrored plant has a negative one, until it gets another.</summary>
    public float Scale
    {
        get => Node.LocalScale.X;
        set => Node.LocalScale = new(Math.Clamp(value, SmallestScale, LargestScale));
    }

    public float Breadth => MathF.Abs(Scale) * BreadthOfPot;

    public Vector2 ButtonPlace => new(0.16f, 0.14f);

    public float Offset
    {
        set => OffsetTransform.LocalPosition = new(0, value, 0);
    }

    public void SetData(GardeningPlantData data) => Data = data;
    public void SetPlant(GardeningPlantPrefab plant) => _plantObject = plant;
    public void SetFlowers(List<GardeningFlower> flowers) => _flowers = flowers;
    public void AddDirt(Node dirt) => _dirt = dirt;
    public void SetLayer(int layer) => Node.SetLayerOfAll(layer);
    public void SetColliderActive(bool isActive) => Collider.Enabled = isActive;

    public void SetSelected(bool isSelected)
    {
        if (DragImage.Exists())
            DragImage.IsSwitchedOn = isSelected;
    }

    public void OnClick() => Jostle();

    /// <summary>A flower that no butterfly is flying to, from anywhere on the plant.</summary>
    public GardeningFlower? GetFlowerForButterfly()
    {
        if (_flowers is not { Count: > 0 and var count })
            return null;
        var first = Chance.Range(0, count);
        for (var i = 0; i < count; i++)
        {
            if (_flowers[(first + i) % count] is { HasButterfly: false } free)
                return free;
        }

        return null;
    }

    public void Idle() => _plantObject?.Idle();
    public void Water() => _plantObject?.Water();
    public void PlayLevelUpAnimation() => _plantObject?.LevelUp();

    /// <summary>A sprout does too, small as it is: it is the first thing that a child touches after planting.</summary>
    public void Jostle() => _plantObject?.Jostle();

    public void LevelUp()
    {
        if (!_plantObject.Exists())
            return;
        ShineEffect.IsSwitchedOn = true;
        this.PlayOwnSound("General_ObjectiveComplete");
        Tween.Wait(1, () => ShineEffect.IsSwitchedOn = false, "shine");
        _plantObject.LevelUp();
    }

    public void Reveal() => RevealEffect.IsSwitchedOn = true;

    /// <summary>Each time that it is put down.</summary>
    public void PlaySpawnEffect()
    {
        SpawnEffect.IsSwitchedOn = false;
        SpawnEffect.IsSwitchedOn = true;
    }

    public void PlayDespawnEffect()
    {
        if (_plantObject.Exists())
            _plantObject.Node.IsSwitchedOn = false;
        DragImage?.Destroy();
        _dirt?.Destroy();
        DespawnEffect.IsSwitchedOn = true;
    }

    /// <summary>Is folded up under its cover, which it would pierce otherwise, and spreads when that rises.</summary>
    public void Spread()
    {
        var scale = Node.LocalScale;
        Node.LocalScale = scale * 0.6f;
        var spreading = Tween.CreateSet("grow");
        var track = spreading.AddTrack(0);
        track.AddWait(0.5f);
        track.AddScaleTo(Node, scale, 0.7f, EaseType.EaseOutCubic);
        spreading.Play();
    }

    /// <summary>Comes out of the earth.</summary>
    public void PlayGrowAnimation()
    {
        SproutEffect.IsSwitchedOn = true;
        this.PlayOwnSound("General_ObjectiveComplete");
        var scale = Node.LocalScale;
        Node.LocalScale = Vector3.Zero;
        var growing = Tween.CreateSet("grow", () => SproutEffect.IsSwitchedOn = false);
        var track = growing.AddTrack(0);
        track.AddWait(0.5f, () => _plantObject?.Grow());
        track.AddScaleTo(Node, scale, 1, EaseType.EaseOutCubic);
        track.AddWait(5);
        growing.Play();
    }

    protected override void OnStart() => Listen(Trigger.Click, OnClick);
}
