namespace Pelmora.World.Maps;

/// <summary>Things of one kind are piled up. Piles are not saved: they are found again from where their pieces stand.</summary>
public sealed class MapStacks(EnvironmentMap map)
{
    /// <summary>From the bottom to the top, by the id of the piece that they were begun on.</summary>
    private readonly Dictionary<string, List<HabitatStackable>> _stacks = [];
    private readonly RayHit[] _hits = new RayHit[8];
    private int _stackableIdCount;

    public string GetStackId(string stackTag) => $"{stackTag}{++_stackableIdCount}";

    /// <summary>Takes a piece out of its pile; all above it hop off.</summary>
    public void CheckDisturbStack(EnvObject obj, bool instant)
    {
        if (obj.StackComponent is not { } piece || PileOf(piece) is not { } pile)
            return;
        var (id, position) = (piece.ActiveStack, GetPositionInStack(piece, pile));
        var falling = pile[(position + 1)..];
        falling.Reverse();
        pile.RemoveRange(position, pile.Count - position);
        if (pile.Count <= 1)
            _stacks.Remove(id);
        foreach (var leaving in falling.Append(piece))
            leaving.RemoveFromStack();

        // None of them may land on another, which is about to go as well.
        var solid = falling.Append(piece).Select(one => one.StackCollider).Where(volume => volume.Enabled).ToList();
        solid.ForEach(volume => volume.Enabled = false);
        foreach (var item in falling)
            Scatter(item.Obj, instant);
        solid.ForEach(volume => volume.Enabled = true);
    }

    /// <summary>
    /// Brings down the pieces that were linked with <see cref="HabitatStackable.StackOn"/>. What the child has built stays.
    /// </summary>
    public void CollapseAllStacksInstant()
    {
        foreach (var obj in map.EnvObjects.ToArray())
        {
            if (obj.StackComponent is { Hat: not null } piece)
                CheckDisturbStack(piece.BotOfStack.Obj, instant: true);
        }
    }

    /// <summary>Makes piles of the pieces that stand on each other. To be called again when more things were loaded.</summary>
    public void ReconstituteStacksOnLoad()
    {
        // The piles of a district that has gone would keep all of it in memory.
        foreach (var (id, pile) in _stacks)
        {
            if (pile.TrueForAll(static piece => piece.IsDestroyed))
                _stacks.Remove(id);
        }

        var pieces = SceneTree.Current.FindAll<HabitatStackable>();
        foreach (var piece in pieces.OrderBy(piece => piece.Obj.MoveTarget.Position.Y).ToArray())
        {
            if (!piece.Obj.Initialized)
                piece.Obj.Initialize(map);
            TryReconstituteStack(piece);
        }
    }

    /// <summary>None for a piece that stands alone.</summary>
    public List<HabitatStackable>? PileOf(HabitatStackable? piece)
    {
        if (piece == null || !_stacks.TryGetValue(piece.ActiveStack, out var pile))
            return null;
        pile.RemoveAll(static one => one.IsDestroyed);
        return pile.Count > 0 ? pile : null;
    }

    /// <summary>The first other piece on a ray, if this one can be put on it.</summary>
    public HabitatStackable? CheckStack(HabitatStackable piece, (Vector3 Origin, Vector3 Direction) ray, float length)
    {
        var count = PhysicsWorld.Current.RayAll(ray.Origin, ray.Direction, _hits, length, MapLayers.Stacks);
        foreach (var hit in _hits.AsSpan(0, count))
        {
            var found = hit.Collider.Find<HabitatStackable>();
            if (found == piece)
                continue;
            return found is { Obj.Initialized: true } && found.StackTag == piece.StackTag
                && (PileOf(found) != null || !found.Obj.IsFalling && !CarryingHand.IsHeld(found.Obj))
                    ? found
                    : null;
        }

        return null;
    }

    /// <summary>Adds it to the pile at a place and tells where it will stand; none when there is no pile for it.</summary>
    public Vector3? CheckDropOnStack(EnvObject obj, Vector3 dest)
    {
        if (obj.StackComponent is not { } piece || PileOf(piece) != null)
            return null;
        // Only as far as the ground below: what is dropped onto a platform does not join a pile that stands under it.
        var origin = dest + Vector3.UnitY * 3;
        var reach = origin.Y - map.FindGround(dest)?.Y ?? map.RayCastDistance;
        if (CheckStack(piece, (origin, -Vector3.UnitY), reach) is not { } found)
            return null;

        WorldEnvironment.S_World_Environment?.WorldPetDirector.AttractPet(obj.Node, "Stacking");
        var pile = PileOf(found) ?? CreateStack(found);
        var top = GetStackDropTaqrget(pile);
        AddToStack(piece, pile);
        return top;
    }

    private static int GetPositionInStack(HabitatStackable piece, List<HabitatStackable> pile)
    {
        var position = pile.IndexOf(piece);
        if (position < 0)
            Log.Error($"The object: {piece.Obj.Node.Name} is not in its active stack");
        return Math.Max(position, 0);
    }

    /// <summary>Counted from the bottom, since the pieces at the top may still be on their way there.</summary>
    private static Vector3 GetStackDropTaqrget(List<HabitatStackable> pile) =>
        pile[0].Obj.MoveTarget.Position + Vector3.UnitY * pile.Sum(piece => piece.Height);

    private List<HabitatStackable> CreateStack(HabitatStackable bottom)
    {
        bottom.AssignToStack(bottom.StackId);
        return _stacks[bottom.StackId] = [bottom];
    }

    private static void AddToStack(HabitatStackable piece, List<HabitatStackable> pile)
    {
        piece.AssignToStack(pile[0].ActiveStack);
        pile.Add(piece);
        pile[0].Obj.ShadowManager?.ToggleDropTarget(false);
    }

    private void TryReconstituteStack(HabitatStackable piece)
    {
        var foot = piece.Obj.MoveTarget.Position;
        if (PileOf(piece) == null && !piece.Obj.IsDragging
            && CheckStack(piece, (foot + Vector3.UnitY * piece.Height / 4, -Vector3.UnitY), piece.Height / 2) is { } below)
            AddToStack(piece, PileOf(below) ?? CreateStack(below));
    }

    private void Scatter(EnvObject obj, bool instant)
    {
        obj.DropAnimation?.ForceEnd();
        var moving = obj.MoveTarget;
        moving.LocalScale = obj.RestScale;
        obj.StackComponent?.SetTarget(null);
        var spot = map.PickDropTarget(obj, moving.Position);
        void Follow()
        {
            obj.ShadowManager?.UpdateShadow(loose: false);
            obj.UpdateSpriteOrder();
        }

        void Arrive()
        {
            moving.Position = spot;
            Follow();
        }

        if (instant)
        {
            Arrive();
            return;
        }

        obj.ShadowManager?.FadeShadow(fadeIn: true, 0.5f, resetSize: false);
        var hop = obj.DropAnimation = obj.Tween.CreateSet("pickUp", () => obj.DropAnimation = null);
        hop.AddTrack(0).AddMoveTo(moving, spot, 0.5f, EaseType.EaseInOutSine);
        var bow = hop.AddTrack(1);
        bow.AddMoveToModifier(moving, new(0, 2, 0), 0.25f, EaseType.EaseOutQuad);
        bow.AddMoveToModifier(moving, new(0, -2, 0), 0.25f, EaseType.EaseInQuad, Arrive);
        hop.AddTrack(2).AddStepFunction(_ => Follow(), 0.5f, EaseType.Linear);
        hop.Play();
    }
}
