using System.Numerics;
using System.Runtime.CompilerServices;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;
using Pelmora.WorldProps;
using Pelmora.WorldProps.Slides;
using Pelmora.WorldProps.Space;

namespace Pelmora.Tests.WorldProps;

/// <summary>
/// Offers a pet and a loose toy to every holder and intercept of every district and habitat, and then tries the worst.
/// </summary>
public sealed class EveryHolderTests
{
    /// <summary>Twice as many pets are still fewer than a map has room for.</summary>
    private const int HoldersAtOnce = 6;

    public enum Mishap
    {
        PulledOutHalfway,
        SecondOneAdded,
        DistrictUnloaded,
        PlaceLeft,
        GameKilled,
    }

    [TestCaseSource(nameof(Cases))]
    public void NobodyIsLostAndNothingBreaks(string place, Mishap mishap)
    {
        using var play = new Playtime(place);

        // Conveyors need a moment to bring out their holders.
        play.Game.Advance(2);
        var loops = Loops();
        var paths = Holders(play).Select(holder => holder.ToString()).Distinct().ToArray();
        foreach (var group in paths.Chunk(HoldersAtOnce))
        {
            foreach (var isPet in (bool[])[true, false])
            {
                var riders = Fill(play, group, isPet, mustTake: true);
                play.Game.Advance(0.5f);
                Happen(play, mishap, riders, () => Fill(play, group, isPet, mustTake: false));
                Clear(play, riders);

                // Every one of them works again.
                Clear(play, Fill(play, group, isPet, mustTake: true));
            }
        }

        play.Game.Advance(3);
        Assert.That(Loops().Except(loops), Is.Empty, "sounds that go on");
    }

    private static IEnumerable<TestCaseData> Cases() =>
        from place in District.All.Select(district => district.Scene).Concat(Habitats())
        from mishap in Enum.GetValues<Mishap>()
        where mishap != Mishap.DistrictUnloaded || District.Named(place) != null
        select new TestCaseData(place, mishap).SetName($"{place}: {mishap}");

    private static IEnumerable<string> Habitats([CallerFilePath] string thisFile = "") =>
        from file in Directory.GetFiles(Path.GetFullPath("../../../../content", thisFile), "Habitat*.xml",
            SearchOption.AllDirectories)
        where File.ReadAllText(file).Contains("<Scene")
        select Path.GetFileNameWithoutExtension(file);

    /// <summary>
    /// The rainbow slide only takes the pet that the child has in its hands, and leads away: see RainbowSlideTests.
    /// </summary>
    private static IEnumerable<Component> Holders(Playtime play) => play.All<Component>()
        .Where(one => one is (IConstrainer or DragIntercept) and not RainbowRushCollisionLauncher && one.IsRunning);

    private static string[] Loops() =>
        [.. SceneTree.Current.FindAll<SoundSource>().Where(source => source is { Loops: true, IsPlaying: true, AutoPlay: false })
            .Select(source => source.Sound!.Name)];

    private static List<Rider> Fill(Playtime play, string[] paths, bool isPet, bool mustTake)
    {
        // A lift has no seat until it is down again.
        if (mustTake)
            play.Game.Until(() => play.All<SpacePlatform>().All(lift => lift.Constrainer.IsRunning), 10);
        var riders = new List<Rider>();
        foreach (var path in paths)
        {
            var kind = isPet ? ConstrainType.Pet : ConstrainType.Object;
            if (Holders(play).FirstOrDefault(one => one.ToString() == path) is { } first && !Fits(first, kind))
                continue;
            IConstrainable offered = isPet ? play.NewPet() : play.NewToy();
            var isTaken = offered.CurrentlyConstrained || Holders(play).Any(one => one.ToString() == path && Offer(one, offered));
            Assert.That(isTaken || !mustTake, $"{path} takes no {kind}");
            riders.Add(new(path, offered, offered.Pet?.Id));
        }

        return riders;
    }

    private static bool Fits(Component holder, ConstrainType kind) => holder is DragIntercept intercept
        ? kind == ConstrainType.Pet ? intercept.AcceptPets : intercept.AcceptsObjectsOfSize >= EnvObjSize.Small
        : (((IConstrainer)holder).ConstrainType & kind) != 0;

    private static bool Offer(Component holder, IConstrainable offered)
    {
        offered.Draggable!.SetObjectPosition(holder.Find<Collider>()?.Bounds.Center ?? holder.Node.Position);

        // It has left the bubble too fast for that to notice.
        (holder as SpaceFloatConstrainer)?.RemoveConstrainableFromField(offered);
        if (holder is not DragIntercept intercept)
            return ((IConstrainer)holder).TryConstrainObject(offered);
        if (intercept is not { IsFull: false, CanAcceptIntercept: true })
            return false;
        offered.Pet?.SetBehaviorEnabled(false);
        intercept.InterceptObject(offered.Draggable!);
        return true;
    }

    private static void Happen(Playtime play, Mishap mishap, List<Rider> riders, Func<List<Rider>> offerMore)
    {
        if (riders.Count == 0)
            return;
        switch (mishap)
        {
            case Mishap.SecondOneAdded:
                riders.AddRange(offerMore());
                play.Game.Advance(3);
                break;
            case Mishap.DistrictUnloaded:
                play.UnloadDistrict();
                break;
            case Mishap.PlaceLeft:
                play.LeaveAndReturn();
                break;
            case Mishap.GameKilled:
                // Long enough for the world to note where everybody is.
                play.Game.Advance(1.5f);
                Managers.SaveManager.SaveWorldData();
                play.Game.Advance(0.5f);
                play.KillAndRestart();
                break;
        }
    }

    /// <summary>Lifts everybody out, sees that they are well, and sends them home.</summary>
    private static void Clear(Playtime play, List<Rider> riders)
    {
        var present = riders.Select(rider => rider with { Body = FindAgain(play, rider) })
            .Where(rider => rider.Body.Draggable?.Map == play.Map).ToArray();
        play.Game.Step(2);
        foreach (var (_, body, _) in present)
        {
            play.Drop(body.Draggable!, play.OpenGround + Vector3.UnitY);
            body.CurrentlyConstrainable = false;
        }

        // Longer than any ride that may still believe it has them.
        play.Game.Advance(3);
        foreach (var (holder, body, _) in present)
        {
            var thing = body.Draggable!;
            Assert.That((body.CurrentlyConstrained, thing.IsIntercepted, thing.Collider!.IsRunning),
                Is.EqualTo((false, false, true)), $"held by {holder}");
            Assert.That(thing.MoveTarget.LocalScale.X, Is.EqualTo(thing.RestScale.X).Within(0.01f), $"size after {holder}");
            Assert.That(thing.MoveTarget.Position.Y, Is.EqualTo(play.OpenGround.Y).Within(1), $"place after {holder}");
            Assert.That(thing.MoveTarget.FindInChildren<Model>(), Has.Property(nameof(Model.IsRunning)).True,
                $"unseen after {holder}");
            Assert.That(body is not Character pet || pet.IsBehaviorEnabled || IsGreeting(pet), $"asleep after {holder}");
        }

        foreach (var (_, body, _) in present)
        {
            if (body.Pet is { } pet)
                play.Game.ThrowAway(() => Managers.PetBuilder.Run(Managers.PetBuilder.RemoveUserPet(pet.Id)));
            else
                body.Draggable!.RemoveFromScene();
        }

        play.Game.Advance(0.2f);
    }

    private static bool IsGreeting(Character pet) =>
        WorldEnvironment.S_World_Environment?.WorldPetDirector.PetIsControlledByWorldPetDirector(pet.Id) == true;

    /// <summary>A habitat does not bring back a pet that was only a guest, and no place a toy that was not its own.</summary>
    private static IConstrainable FindAgain(Playtime play, Rider rider) => rider.PetId switch
    {
        null => rider.Body,
        var id when play.Map is WorldEnvironment world => world.SpawnPetIfNecessary(id)
            ?? throw new AssertionException($"lost in {rider.Holder}"),
        var id => play.Map.GetCharacter(id) ?? rider.Body,
    };

    /// <param name="PetId">by which a pet is found again when all was loaded anew</param>
    private sealed record Rider(string Holder, IConstrainable Body, string? PetId);
}
