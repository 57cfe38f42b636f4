/*
 * Checks how long a listener, a tween and a looping sound last once a component has started them.
 * BusyToy starts all three in one go, either on creation or on enabling, and the test then
 * switches or destroys it. After that a signal is sent, time passes and the playing sounds are
 * counted, so whatever survived leaves its word in Noticed.
 */
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Frame;

public sealed class OwnershipTests
{
    [TestCase(true, "", "signal tween loop", TestName = "What a component starts goes on while it lives")]
    [TestCase(true, "off", "", TestName = "What the enable step has started ends with the switch")]
    [TestCase(true, "off on", "signal tween loop", TestName = "Switched on again, it is there once")]
    [TestCase(false, "off", "signal tween loop", TestName = "What was started elsewhere outlives the switch")]
    [TestCase(false, "destroy", "", TestName = "Nothing outlives the component, not even for the rest of the frame")]
    public void WhatGoesOn(bool startsWhenEnabled, string happens, string goesOn)
    {
        using var game = new HeadlessGame();
        var sounds = game.Add<SoundManager>();
        // The flag is set in the initializer, so it already has its value when the creation and
        // enable steps read it.
        var toy = (BusyToy)new Node("Toy").Add(new BusyToy { StartsWhenEnabled = startsWhenEnabled });
        foreach (var what in happens.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (what == "destroy")
                toy.Node.Destroy();
            else
                toy.Enabled = what == "on";
        }

        Signal.Send(SignalType.FiveFingerTouch);
        // Two seconds outlast the tween's wait of one, so a missing "tween" means that it was
        // stopped, not that it was still pending.
        game.Advance(2);
        // One word is added per source still playing. A loop left over after "off on" would
        // therefore show up as a second "loop".
        toy.Noticed.AddRange(sounds.GetSources(default).Select(_ => "loop"));

        Assert.That(string.Join(' ', toy.Noticed), Is.EqualTo(goesOn));
    }

    private sealed class BusyToy : Component
    {
        public bool StartsWhenEnabled { get; init; }
        public List<string> Noticed { get; } = [];

        /// <summary>
        /// The two conditions are opposites, so one of the two steps starts the things and the
        /// other returns early.
        /// </summary>
        protected override void OnCreated() => StartIf(!StartsWhenEnabled);
        protected override void OnEnabled() => StartIf(StartsWhenEnabled);

        private void StartIf(bool isTime)
        {
            if (!isTime)
                return;
            Listen(SignalType.FiveFingerTouch, () => Noticed.Add("signal"));
            Tween.Wait(1, () => Noticed.Add("tween"));
            this.PlayOwnSound(Assets.Current.Find<Sound>("Beep")!, loop: true);
        }
    }
}
