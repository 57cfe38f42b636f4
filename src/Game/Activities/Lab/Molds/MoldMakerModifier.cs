/*
 * Moves a jar between its place on the belt and the tank, and keeps its collider, drawing order
 * and particles in step with where it is. Setup must come first: it stores the parent and local
 * position to which both ways home lead. OnDrag lifts the jar off its base. A miss goes through
 * OnDropped and glides back, while a hit goes through OnDroppedInTank and later OnDroppedOnBelt,
 * which lets it fall from above. Both end in Settle, which makes the jar touchable again and puts
 * the base back under it.
 */
namespace Pelmora.Activities.Lab.Molds;

/// <summary>A jar of something to mix in. It waits on a belt, is carried to the tank, and comes back.</summary>
public sealed class MoldMakerModifier : Component
{
    private const float FallHeight = 10;

    private Node? _beltParent;
    private Vector3 _start;

    public float DefaultScale { get; set; } = 1.5f;
    public int DefaultSpriteOrder { get; set; } = 2;
    public float DragScale { get; set; } = 1;
    public int DragSpriteOrder { get; set; } = 30;
    public float DropOnBeltAnimateTime { get; set; } = 1;
    public EaseType DropOnBeltAnimateEase { get; set; } = EaseType.EaseOutQuad;
    public float ReturnToBeltAnimateTime { get; set; } = 1;
    public EaseType ReturnToBeltAnimateEase { get; set; } = EaseType.EaseOutQuad;

    public required Sprite Icon { get; set; }

    /// <summary>What it stands on; that stays on the belt.</summary>
    public required Sprite IconBase { get; set; }
    public required Sprite IconShadow { get; set; }
    public required Collider ColliderRef { get; set; }
    public MoldMakerModifierFX? ModifierFX { get; set; }
    public List<Particles> DragOnlyParticles { get; set; } = [];
    public List<Particles> Particles { get; set; } = [];

    /// <summary>Keeps the mask to this jar.</summary>
    public SortingGroup? SortingGrp { get; set; }
    public SpriteMask? Mask { get; set; }
    public List<Sprite> ColorFillSprites { get; set; } = [];

    /// <summary>Both begin with the one next to the icon.</summary>
    public List<Sprite> AdditionalAboveSprites { get; set; } = [];
    public List<Sprite> AdditionalBelowSprites { get; set; } = [];

    public string Id { get; set; } = "";
    public MoldModifierItem? ModifierItem { get; set; }

    /// <summary>Where it is now is its place on the belt.</summary>
    public void Setup()
    {
        (_beltParent, _start) = (Node.Parent, Node.LocalPosition);
        Reset(animate: false);
    }

    /// <summary>
    /// When animated, the collider, shadow, base and sprite order wait for Settle at the end of the
    /// flight, while scale and particles change at once. Otherwise all of it is done within this
    /// call.
    /// </summary>
    public void Reset(bool animate)
    {
        Tween.KillAll();
        // Keeping the world place lets the flight begin where the jar was let go; without
        // animation the position is overwritten below.
        Node.SetParent(_beltParent, keepWorldPlace: animate);
        Node.LocalRotation = Quaternion.Identity;
        if (animate)
        {
            MoveHome(ReturnToBeltAnimateTime, ReturnToBeltAnimateEase, Settle);
        }
        else
        {
            Node.LocalPosition = _start;
            Settle();
        }

        SetScale(DefaultScale);
        ToggleDragOnlyParticles(false);
        ToggleContents(true);
    }

    public void OnDrag()
    {
        // Settle hung the base under the jar, so it must change parents here or it would be
        // carried along.
        PlaceBase(_beltParent, _start);
        IconShadow.Node.IsSwitchedOn = false;
        Node.SetParent(null);
        SetSpriteOrder(DragSpriteOrder);
        SetScale(DragScale);
        ToggleDragOnlyParticles(true);
    }

    /// <summary>It was let go anywhere but over the tank.</summary>
    public void OnDropped() => Reset(animate: true);

    public void OnDroppedInTank()
    {
        // Stays off while the jar sinks and falls, until Settle turns it on again.
        ColliderRef.Enabled = false;
        ToggleDragOnlyParticles(false);
        ToggleContents(false);
    }

    /// <summary>It has sunk in the tank, and falls onto the belt, full again.</summary>
    public void OnDroppedOnBelt()
    {
        Tween.KillAll();
        SetSpriteOrder(DefaultSpriteOrder);
        SetScale(DefaultScale);
        // The parent comes first because the position set next is local to it: with _start at
        // height 0, the fall begins at 10.
        Node.SetParent(_beltParent);
        (Node.LocalPosition, Node.LocalRotation) = (_start + Vector3.UnitY * FallHeight, Quaternion.Identity);
        ToggleContents(true);
        MoveHome(DropOnBeltAnimateTime, DropOnBeltAnimateEase, () => Reset(animate: false));
    }

    /// <summary>Fills it with a shade of what is in the tank.</summary>
    public void SetColor(Color color)
    {
        // The factor is 1.2 for a colour that CompareColors matches with black and 0.8 for others;
        // ModifierFX gets the colour unshifted.
        var shade = ColorUtils.ShiftColor(color, ColorUtils.CompareColors(color, Color.Black) ? 1.2f : 0.8f);
        foreach (var sprite in ColorFillSprites)
            sprite.Color = shade;
        ModifierFX?.SetColor(color);
    }

    public void SetScale(float scale) => Icon.Node.LocalScale = new(scale);

    public void SetSpriteOrder(int layer)
    {
        // Particles move by the same distance as the icon, so this must run before Icon.Order
        // changes: when the icon goes from 2 to 30, a system at 3 goes to 31. Union keeps a system
        // that is in both lists from being shifted twice.
        foreach (var particles in Particles.Union(DragOnlyParticles))
            particles.Order += layer - Icon.Order;
        Icon.Order = layer;
        ModifierFX?.SetSpriteOrder(layer);
        SortingGrp?.Order = layer;
        for (var i = 0; i < AdditionalAboveSprites.Count; i++)
            AdditionalAboveSprites[i].Order = layer + 1 + i;
        for (var i = 0; i < AdditionalBelowSprites.Count; i++)
            AdditionalBelowSprites[i].Order = layer - 1 - i;
        // Lies beneath the lowest sprite: at layer 30 with two sprites below, those get 29 and 28,
        // and the shadow 27.
        IconShadow.Order = layer - 1 - AdditionalBelowSprites.Count;
    }

    /// <summary>Masked, it is seen only inside the tank.</summary>
    public void ToggleMask(bool isMasked)
    {
        foreach (var sprite in AdditionalAboveSprites.Concat(AdditionalBelowSprites).Append(Icon))
            sprite.Masking = isMasked ? SpriteMasking.Inside : SpriteMasking.None;
    }

    public void ToggleParticles(bool isPlaying) => Toggle(Particles, isPlaying);

    public void ToggleDragOnlyParticles(bool isPlaying) => Toggle(DragOnlyParticles, isPlaying);

    protected override void OnCreated()
    {
        if (Mask != null)
            ModifierFX?.SetShape(Mask.Picture);
    }

    protected override void OnDestroyed()
    {
        // During a drag the base hangs on the belt's node, so it would not go with the jar's own.
        if (IconBase.Node.Exists())
            IconBase.Node.Destroy();
    }

    private static void Toggle(List<Particles> all, bool isPlaying)
    {
        foreach (var particles in all)
        {
            // A system that is already emitting runs on instead of being started again.
            if (!isPlaying)
                particles.Stop();
            else if (!particles.IsEmitting)
                particles.Play();
        }
    }

    private void ToggleContents(bool isFull)
    {
        ModifierFX?.Node.IsSwitchedOn = isFull;
        Mask?.Enabled = isFull;
        ToggleParticles(isFull);
    }

    private void MoveHome(float seconds, EaseType ease, Action arrived)
    {
        // Keeps the jar from being caught in flight; both callbacks passed in here lead to Settle,
        // which enables it again.
        ColliderRef.Enabled = false;
        Tween.LocalMoveTo(Node, _start, seconds, ease, () =>
        {
            arrived();
            Managers.SoundManager.PlaySound("General_ObjectDrop");
        });
    }

    private void Settle()
    {
        ColliderRef.Enabled = true;
        IconShadow.Node.IsSwitchedOn = true;
        PlaceBase(Node, Vector3.Zero);
        SetSpriteOrder(DefaultSpriteOrder);
    }

    private void PlaceBase(Node? parent, Vector3 place)
    {
        IconBase.Node.SetParent(parent, keepWorldPlace: false);
        (IconBase.Node.LocalPosition, IconBase.Node.LocalScale) = (place, new(DefaultScale));
    }
}
