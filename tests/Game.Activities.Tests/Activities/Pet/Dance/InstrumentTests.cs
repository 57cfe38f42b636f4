/*
 * Checks the instrument prefabs of the pet's dance in a headless game, taking one kind after
 * another within a single test. The first test feeds a music time in through CurrentLoopTime and
 * compares the bones of the model at different moments of the loop. The second carries an
 * instrument with a finger in front of a camera and follows its place, size, drawing order and
 * events. Both collect their failures in a multiple scope, so one bad instrument does not hide the
 * next.
 */
using System.Numerics;
using Pelmora.Activities.Pet.Dance;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Effects;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Activities.Pet.Dance;

public sealed class InstrumentTests
{
    [Test]
    public void EveryInstrumentShowsTheMomentThatTheMusicIsAt()
    {
        using var game = new HeadlessGame();
        using var all = Assert.EnterMultipleScope();
        foreach (var kind in PetThings.Load<InstrumentItem>(game, InvType.Instrument))
        {
            // The lambda given to CurrentLoopTime captures this variable, so PoseAt moves the
            // music just by writing it before a step.
            var music = 0.0;
            var instrument = kind.InstrumentPrefab!.Spawn<DanceInstrument>();
            instrument.CurrentLoopTime = () => music;
            instrument.OnPlaced();
            // The animation must last as long as the looped part of the clip, within a
            // millisecond, or the two would drift apart with each repeat.
            var loop = kind.InstrumentAudio!.Clips[0].LoopEnd - kind.InstrumentAudio.Clips[0].LoopStart;
            Assert.That(instrument.SkeletonController.Clips!.Find(instrument.PlayAnim)?.Length,
                Is.EqualTo(loop).Within(0.001), kind.Id);

            // Samples the loop at 0/64 up to 63/64 of its length. Going back to 21/64 afterwards
            // must give exactly poses[21], which shows that the pose depends on the music time and
            // not on the steps taken.
            var poses = Enumerable.Range(0, 64).Select(eighth => PoseAt(loop * eighth / 64)).ToArray();
            Assert.That(PoseAt(-0.2), Is.EqualTo(poses[0]), $"{kind.Id} waits for the first beat");
            Assert.That(PoseAt(loop * 21 / 64), Is.EqualTo(poses[21]), $"{kind.Id} follows wherever the music goes");
            var bones = instrument.Node.FindInChildren<Model>()!.Bones;
            // A bone is still when its position, rotation and scale equal the first sample in all
            // 64 poses.
            var still = bones.Where((_, i) => poses.All(pose => pose[i] == poses[0][i])).Select(bone => bone!.Name);
            Assert.That(still, Is.SubsetOf(new[] { "body" }), $"all loose parts of {kind.Id} play along");
            Assert.That(instrument.Node.FindInChildren<Particles>()!.Living.Length, Is.Positive, $"notes rise from {kind.Id}");

            (Vector3, Quaternion, Vector3)[] PoseAt(double seconds)
            {
                music = seconds;
                game.Step();
                return [.. instrument.Node.FindInChildren<Model>()!.Bones.Select(
                    bone => (bone!.LocalPosition, bone.LocalRotation, bone.LocalScale))];
            }
        }
    }

    [Test]
    public void EveryInstrumentIsCarriedInFrontOfTheStageWithoutPlaying()
    {
        using var game = new HeadlessGame();
        var camera = new Node("Camera") { Position = new(0, 0, -40) }.Add<Camera>();
        var speaker = new Node("Speaker") { Position = new(3, 1, 0) };
        var finger = new Vector2(400, 1100);
        using var all = Assert.EnterMultipleScope();
        foreach (var kind in PetThings.Load<InstrumentItem>(game, InvType.Instrument))
        {
            var instrument = kind.InstrumentPrefab!.Spawn<DanceInstrument>(speaker);
            // The size is read before the drag, because the instrument shrinks to 0.65 of it in
            // the hand and must return to it when dropped.
            var (figure, size) = (instrument.Node.FindInChildren<Model>()!, instrument.Node.LocalScale);
            var told = new List<string>();
            instrument.PickedUp += _ => told.Add("up");
            instrument.Dropped += (_, place) => told.Add($"down at {place.X}");
            (instrument.Cam, instrument.CurrentLoopTime) = (camera, () => 2);
            instrument.OnPlaced();
            game.Advance(1);

            instrument.OnDragStart(default);
            instrument.OnDragUpdate(finger);
            game.Advance(1.5f);
            Assert.That(Vector3.Distance(camera.WorldToScreen(instrument.Node.Position), new(finger, 26)),
                Is.LessThan(0.1f), kind.Id);
            Assert.That((instrument.Node.LocalScale, figure.Order), Is.EqualTo((size * 0.65f, 10)), kind.Id);
            Assert.That(instrument.Node.FindInChildren<Particles>()!.Living.Length, Is.Zero, $"no notes rise from {kind.Id}");
            var angles = figure.Node.LocalAngles;
            // The music time is fixed at 2 here, so a change of angle cannot come from the music.
            game.Advance(0.3f);
            Assert.That(figure.Node.LocalAngles, Is.Not.EqualTo(angles), $"{kind.Id} dangles in its own time");

            instrument.OnDragEnd(finger);
            Assert.That((instrument.Node.LocalScale, figure.Order), Is.EqualTo((size, 0)), kind.Id);
            Assert.That(told, Is.EqualTo(new[] { "up", "down at 400" }), kind.Id);
        }
    }
}
