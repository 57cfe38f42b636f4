using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Journeys;

/// <summary>
/// A child with a pet of its own, who has had its first hour and sees all else for the first time, goes from the world to an
/// activity, plays it to the end, and comes home with what it has won.
/// </summary>
public abstract class Journey
{
    private readonly List<string> _killed = [];
    private Ledger _before = Ledger.Empty;
    private PetActivityType _activity;

    protected HeadlessGame Play { get; private set; } = null!;

    /// <summary>The pet that was chosen on the way; empty where none is asked for.</summary>
    protected string Pet { get; private set; } = "";

    /// <summary>What activities have said when they were done.</summary>
    protected List<string> Completed { get; } = [];

    [SetUp]
    public void Begin()
    {
        Play = new(640, 400);
        Play.StartInWorld(District.MainStreet);
        FirstDay.Skip();
        Managers.TutorialManager.ShowsTutorials = true;
        FirstDay.TakePrizes();
        FirstDay.Hatch(1);
        var saving = Managers.SaveManager.Run(Managers.SaveManager.SaveAllData(force: true));
        Play.Until(() => !saving.Running);
        _before = Ledger.Read();
        Completed.Clear();
        Signal.AddListener(SignalType.ActivityComplete, Completed.Add);
    }

    [TearDown]
    public void End()
    {
        Play.Dispose();
        _killed.ForEach(folder => Directory.Delete(folder, true));
        _killed.Clear();
    }

    protected static T Place<T>() where T : LocationController => Managers.LocationManager.GetCurrentLocation<T>()!;

    /// <summary>Goes to an activity from its sign in the world, and answers what is asked on the way.</summary>
    /// <param name="data">what the sign starts the activity with, where there are several</param>
    protected void GoBySign(PetActivityType activity, string data = "")
    {
        Play.TapSign(activity, data);
        (_activity, Pet) = (activity, Play.ArriveAt(activity));
    }

    /// <inheritdoc cref="GoBySign"/>
    protected void GoByMenu(PetActivityType activity)
    {
        Play.TapMenu(activity);
        (_activity, Pet) = (activity, Play.ArriveAt(activity));
    }

    /// <summary>Plays on until the meter has grown.</summary>
    protected void AwaitDust() => Play.Until(() => SaveUtil.Rewards.CreativityMeter > 0);

    /// <summary>
    /// Comes home to the sign, kills the game there and opens it again. Gives what is in the save now and was not before the
    /// journey; the world that is open then is the one to show it.
    /// </summary>
    protected Ledger ComeHome()
    {
        // Some activities set out by themselves when all is won.
        if (!Play.IsHomeWithin(seconds: 5))
            Play.ComeHome();
        Assert.That(Play.WhatHoldsTheWorld(), Is.Empty);
        var signs = SceneTree.Current.FindAll<ActivitySelector>().Where(sign => sign.ActivityType == _activity);
        Assert.That(signs.Any(sign => Fingers.IsOnScreen(sign.Node)), $"the child is back at the sign for {_activity}");
        var meter = Managers.DialogManager.GetDialog<RewardFill_Ctrl>("RewardFillDialog")!.Fill;
        Assert.That(meter.IsActive ? meter.UseBox().Size.X : 0, Is.EqualTo(SaveUtil.Rewards.CreativityMeter * 7.5f).Within(1),
            "the meter shows all dust");

        var (clock, camera) = (Play.App.Clock.UtcNow, WorldEnvironment.S_World_Environment!.CameraPosition);
        _killed.Add(Play.CopyAsKilled());
        Play.Dispose();
        Play = new(640, 400, _killed[^1]) { ShowsTutorials = true };
        Play.App.Clock.SetUtc(clock);
        Play.StartInWorld(District.MainStreet);
        Play.LookAt(camera);
        Play.Advance(1);
        var now = Ledger.Read();
        Assert.That(now.Missing(_before), Is.Empty);
        return now.Since(_before);
    }
}
