/*
 * Picks a pet for a thing the child plays with and brings it there. A limit on visits per name
 * comes first, then a pet from home is preferred to a far one that is out of sight. If the camera
 * sees the thing, the pet is placed beyond the edge of the view and a signal sends it over;
 * otherwise it is put down nearby at once. Both ways end in Fetch, which spawns the pet if need be
 * and moves it.
 */
namespace Pelmora.World;

// What the child plays with brings a pet along: one that stayed at home, or one that is far away.
public sealed partial class WorldPetDirector
{
    private const float FloorReach = 10;
    private const float WayBeyondTheEdge = 1.5f;
    private const float EdgeScatter = 0.6f;
    private const float NearScatter = 3;

    /// <summary>
    /// A pet that watches keeps this far from the sides of what it watches, as long as that is no wider than a house.
    /// </summary>
    private const float GapBeside = 0.8f;
    private const float GreatestHalfWidth = 4;

    private static readonly TimeSpan TimeForVisits = TimeSpan.FromMinutes(1);

    /// <summary>
    /// The times of counted visits to the latest name; UnixEpoch marks a free slot. Three slots
    /// allow three counted visits within TimeForVisits.
    /// </summary>
    private readonly DateTime[] _recentAttractorActivityTimestamps = [DateTime.UnixEpoch, DateTime.UnixEpoch, DateTime.UnixEpoch];
    private string? _mostRecentAttractorName;

    /// <param name="name">a thing that has just had enough visitors under this name gets no more for a while</param>
    /// <param name="isExpected">the pet comes right up to it; otherwise it stops beside it, out of the way of small
    /// fingers</param>
    public void AttractPet(Node attractor, string name, bool isExpected = false)
    {
        if (GetPetIdToBeAttractedToPetAttractor(attractor.Position, name) is not { } petId)
            return;

        // The chosen pet may be in the middle of a greeting, so its running routine ends before it
        // is moved.
        KillActiveCoroutineForPet(petId);
        // Without a Drawable or a main camera nothing counts as seen, and the pet is simply put
        // down nearby.
        if (attractor.FindInChildren<Drawable>() is { } look && Camera.Main is { } camera && camera.Sees(look.Bounds))
            SpawnPetOffscreenAndMoveToAttractor(petId, attractor, isExpected, camera);
        else
            SpawnPetNearAttractor(petId, attractor.Position);
    }

    private static void SpawnPetOffscreenAndMoveToAttractor(string petId, Node attractor, bool isExpected, Camera camera)
    {
        if (FloorMap.Current.Nearest(attractor.Position, FloorReach) is not { } goal)
            return;
        // Both sides are tried, since either may lack floor out of view. With two places chance
        // decides, with none no pet is fetched.
        var (left, right) = (FindPlaceOffscreen(camera, goal, side: -1), FindPlaceOffscreen(camera, goal, side: 1));
        var start = left != null && right != null ? (ProbabilityUtility.DiceRollPasses(50) ? left : right) : left ?? right;
        if (start is not { } place || Fetch(petId, place) is not { } pet)
            return;
        // Null for an expected pet, or where no floor is found beside the thing. The goal is then
        // the thing itself, with the wider arrival distance of 1.5.
        var beside = isExpected ? null : FindPlaceBeside(attractor, place);
        Signal.Send(SignalType.TriggerAttracted, new AttractedInfo
        {
            TargetCharacter = pet,
            Destination = beside ?? attractor.Position,
            Attraction = attractor.Position,
            ArriveDistance = beside == null ? 1.5f : 0.4f,
        });
    }

    private static Vector3? FindPlaceBeside(Node attractor, Vector3 from)
    {
        // Both sides start at the thing's own X, so one without pictures has no width and the pet
        // stops 0.8 beside it.
        var (left, right) = (attractor.Position.X, attractor.Position.X);
        foreach (var part in attractor.FindAll<Drawable>().Where(part => part is Model or Sprite))
            (left, right) = (MathF.Min(left, part.Bounds.Min.X), MathF.Max(right, part.Bounds.Max.X));
        var (place, side) = (attractor.Position, MathF.Sign(from.X - attractor.Position.X));
        // The pet stops on the side it comes from. With the thing at 10 and its left side at 8, a
        // pet from the left gets 10 - (2 + 0.8) = 7.2; a half width of 9 counts as 4, so it stops
        // 4.8 away.
        place.X += side * (MathF.Min(side < 0 ? place.X - left : right - place.X, GreatestHalfWidth) + GapBeside);
        return FloorMap.Current.Nearest(place, FloorReach);
    }

    /// <param name="side">-1 for the left, 1 for the right</param>
    private static Vector3? FindPlaceOffscreen(Camera camera, Vector3 goal, int side)
    {
        // The edge is taken at the goal's depth, because the width of the view can change with
        // depth.
        var edge = camera.ViewportToWorld(camera.WorldToViewport(goal) with { X = side < 0 ? 0 : 1 }).X;
        var scatter = Chance.InsideDisc() * EdgeScatter;
        // The nearest floor may lie back inside the view, so the place found is tested again with
        // a box of size 1 and dropped if the camera sees it.
        return FloorMap.Current.Nearest(new(edge + side * WayBeyondTheEdge + scatter.X, goal.Y, goal.Z + scatter.Y), FloorReach)
            is { } place
            && !camera.Sees(new(place, Vector3.One))
                ? place
                : null;
    }

    private static void SpawnPetNearAttractor(string petId, Vector3 attractor)
    {
        if (FloorMap.Current.Nearest(attractor + Chance.InsideBall() * NearScatter, FloorReach) is { } place)
            Fetch(petId, place);
    }

    private static Character? Fetch(string petId, Vector3 place)
    {
        if (WorldEnvironment.S_World_Environment?.SpawnPetIfNecessary(petId) is not { } pet)
            return null;

        // The hold lasts until the method returns, so it covers the move.
        using var hold = pet.Hold();
        pet.PutAt(place);
        return pet;
    }

    private string? GetPetIdToBeAttractedToPetAttractor(Vector3 attractor, string name)
    {
        if (!MayHaveVisitor(name))
            return null;

        // As long as there is room in the world, a pet that is not in it yet goes first.
        if (_petIds.Count < WorldEnvironment.PetMaxCount
            && Managers.PetBuilder.GetUserPetIds().Find(id => !_petIds.Contains(id)) is { } atHome)
            return atHome;

        // Only pets out of sight qualify, so none vanishes before the child's eyes. The farthest
        // wins; with no candidate the result is null.
        return _petIds.Select(TryGetPet).OfType<Character>()
            .Where(pet => pet is { CharacterVisibility.IsVisible: false, CurrentlyConstrained: false }
                && (pet.IsFree || PetIsInvolvedInAGreeting(pet.Id)))
            .MaxBy(pet => Vector3.DistanceSquared(pet.Node.Position, attractor))?.Id;
    }

    private bool MayHaveVisitor(string name)
    {
        var times = _recentAttractorActivityTimestamps;
        // Only the latest name is remembered. Another name clears the times and passes without
        // taking a slot.
        if (name != _mostRecentAttractorName)
        {
            _mostRecentAttractorName = name;
            Array.Fill(times, DateTime.UnixEpoch);
            return true;
        }

        // Sorting puts the oldest time first. If even that one is within the minute, all three
        // slots are taken; otherwise this visit replaces it.
        Array.Sort(times);
        if (!Waiting.IsOver(times[0].Ticks, TimeForVisits, UtcNow))
            return false;

        times[0] = UtcNow;
        return true;
    }
}
