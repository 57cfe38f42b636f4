using Pelmora.Engine.Drawing;

namespace Pelmora.World.Furniture;

/// <summary>
/// A place beside or among <see cref="TunedKeys"/> on the same node: a pet comes running when they are played, and dances there.
/// Others who are in its way dance at the ends of the keys.
/// </summary>
public sealed class KeyStage : Component
{
    public const float DanceSeconds = 4;

    private const float DuskSeconds = 0.8f;

    /// <summary>Who has moved further hides keys.</summary>
    private const float OffThePlace = 0.5f;

    /// <summary>At each end.</summary>
    private const int MostGuests = 2;

    /// <summary>As a share of the spacing.</summary>
    private const float TooClose = 0.8f;

    /// <summary>As a share of the width of the screen.</summary>
    private const float Margin = 0.07f;
    private const float HalfWidthOfPet = 0.8f;

    /// <summary>Other floors lie far above and below.</summary>
    private const float HeightOfStep = 2;

    private BoxCollider _reach = null!;
    private readonly RayHit[] _between = new RayHit[8];
    private Character? _called;
    private Color _duskColor;
    private float _dusk;

    /// <summary>Seen from the node.</summary>
    public required Vector3 Place { get; set; }

    /// <summary>Follows who dances.</summary>
    public Node? Spotlight { get; set; }

    /// <summary>Covers what is around, so that all eyes are on the dancer.</summary>
    public Drawable? Dusk { get; set; }

    /// <summary>Who dances there, or is on its way.</summary>
    public Character? Dancer => _called is { IsDestroyed: false, IsDragging: false } ? _called : null;

    /// <summary>Only once it has come to the keys.</summary>
    public Character? DancerAmongKeys => Dancer is { } dancer && IsAmongKeys(dancer.Node.Position) ? dancer : null;

    public void CallDancer()
    {
        var place = Node.ToWorld(Place);
        // It stays the dancer while the child tickles it, too.
        if (Dancer is { } dancer
            && (dancer.IsAttracted || Vector3.Distance(dancer.Node.Position, place) < OffThePlace))
        {
            if (dancer.Brain?.CurrentAction is not ReactAction)
                Directs(dancer);
            return;
        }

        _called = WorldEnvironment.S_World_Environment?.WorldPetDirector.CallDancer(place, Dance());
    }

    /// <summary>The dancer goes on, and whoever is in its way is sent to where there is room.</summary>
    /// <returns>false for all others, who may dance where they are</returns>
    public bool Directs(Character pet)
    {
        if (pet == Dancer)
        {
            var dance = Dance();
            dance.Target = pet;
            if (!pet.IsAttracted)
                Signal.Send(SignalType.TriggerReaction, dance);
            return true;
        }

        if (!IsInTheWay(pet))
            return false;
        if (pet is { IsSeen: true, IsFree: true, IsAttracted: false } && FindPlaceBeside(pet) is { } place)
            WorldPetDirector.SendToDance(pet, place, Dance());
        return true;
    }

    protected override void OnStart()
    {
        _reach = Node.Get<BoxCollider>();
        _duskColor = Dusk?.Color ?? default;
    }

    protected override void Update()
    {
        var dancer = DancerAmongKeys;
        if (Spotlight is { } light)
            (light.IsSwitchedOn, light.Position) = (dancer != null, dancer?.Node.Position ?? light.Position);
        if (Dusk is not { } dusk)
            return;
        // Beside a stage that is out of view, it would only darken what the child looks at.
        var isSeen = dancer != null && Camera.Main?.WorldToViewport(Node.ToWorld(Place)).X is > 0 and < 1;
        _dusk = Math.Clamp(_dusk + Clock.DeltaSeconds / DuskSeconds * (isSeen ? 1 : -1), 0, 1);
        (dusk.Node.IsSwitchedOn, dusk.Color) = (_dusk > 0, _duskColor.WithAlpha(_duskColor.A * _dusk));
        // It hangs far before the stage, and leaves that free from wherever the child looks.
        if (Camera.Main is { } camera)
        {
            var (eye, stage, place) = (camera.Node.Position, Node.ToWorld(Place), dusk.Node.Position);
            dusk.Node.Position = place with { X = float.Lerp(eye.X, stage.X, (place.Z - eye.Z) / (stage.Z - eye.Z)) };
        }
    }

    /// <summary>The broadest of all dances, with hops and arms up.</summary>
    private static ReactInfo Dance() =>
        new() { FaceForward = true, WaitOverride = DanceSeconds, ReactAnimOverride = AnimNames.PET_Cheer };

    private bool IsInView(Character pet, Vector3 place) => Camera.Main is not { } camera
        || !Staging.IsBehindToy(place, pet.Node.LocalScale.X, camera.Node.Position, _between);

    private bool IsAmongKeys(Vector3 place)
    {
        var reach = _reach.Bounds;
        return place.X > reach.Min.X && place.X < reach.Max.X && place.Z > reach.Min.Z && place.Z < reach.Max.Z
            && MathF.Abs(place.Y - reach.Max.Y) < HeightOfStep;
    }

    /// <summary>
    /// Who just walks by would stop on keys, in the dancer, behind a toy or another pet, or cut off by the edge of the view.
    /// </summary>
    private bool IsInTheWay(Character pet)
    {
        var place = pet.Node.Position;
        return pet.Agent is { HasPath: true } && TunedKeys.AreHiddenFrom(place, HalfWidthOfPet)
            || Dancer is { } dancer && Vector3.Distance(place, dancer.Node.Position) < Staging.Spacing
            || !IsInView(pet, place) || IsAnotherThere(place, pet, onlyBefore: true)
            || Camera.Main?.WorldToViewport(place).X is > -Margin and < Margin or > 1 - Margin and < 1 + Margin;
    }

    /// <summary>At the nearer end of the keys, or else at the other, where nobody else stands.</summary>
    private Vector3? FindPlaceBeside(Character pet)
    {
        var reach = _reach.Bounds;
        var nearer = pet.Node.Position.X < reach.Center.X ? -1 : 1;
        for (var guests = 0; guests < MostGuests * 2; guests++)
        {
            var side = guests < MostGuests ? nearer : -nearer;
            var away = reach.Size.X / 2 + HalfWidthOfPet + guests % MostGuests * SpacingOf(pet);
            if (FloorMap.Current.Nearest(reach.Center with { X = reach.Center.X + side * away }, HeightOfStep) is { } place
                && IsInView(pet, place) && !IsAnotherThere(place, pet, onlyBefore: false))
                return place;
        }

        return null;
    }

    private static float SpacingOf(Character pet) => Staging.Spacing * pet.Node.LocalScale.X;

    /// <summary>As the child sees it: one behind the other is a heap, too.</summary>
    private static bool IsAnotherThere(Vector3 place, Character than, bool onlyBefore)
    {
        if (Camera.Main is not { } camera)
            return false;
        foreach (var pet in SceneTree.Current.FindAll<Character>())
        {
            // Who is walking counts where it is going.
            var goal = pet.Agent is { HasPath: true } legs ? legs.Destination : pet.Node.Position;
            if (pet != than && MathF.Abs(goal.Y - place.Y) < HeightOfStep && !(onlyBefore && goal.Z > place.Z)
                && Staging.Gap(goal, place, camera.Node.Position) < SpacingOf(than) * TooClose)
                return true;
        }

        return false;
    }
}
