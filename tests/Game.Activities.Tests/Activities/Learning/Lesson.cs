using System.Numerics;
using Pelmora.Activities;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Activities.Learning;

/// <summary>A child who has walked up to the sign of a game in the world, and tapped it.</summary>
public abstract class Lesson<T>(string location, District district, float x, string sign) where T : PieceGameLocation
{
    protected HeadlessGame Play { get; private set; } = null!;
    protected List<float> Dust { get; } = [];
    protected List<string> Completed { get; } = [];

    protected static T Place => Managers.LocationManager.GetCurrentLocation<T>()!;

    [SetUp]
    public void Begin()
    {
        Play = new(320, 200);
        Play.StartInWorld(district, x);
        FirstDay.Skip();
        FirstDay.TakePrizes();
        Dust.Clear();
        Completed.Clear();
        Signal.AddListener(SignalType.CreativityAwarded, Dust.Add);
        Signal.AddListener(SignalType.ActivityComplete, Completed.Add);
        Play.Advance(2);
        Play.Tap(HeadlessGame.Find(sign)!.FindNode("Head")!);
        Play.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
    }

    [TearDown]
    public void End() => Play.Dispose();

    /// <summary>Those that are in play, not those that wait in a pool.</summary>
    protected static List<TPiece> All<TPiece>() where TPiece : class => [.. SceneTree.Current.FindAll<TPiece>()];

    protected int Heard(string sound) => Play.Sounds.Count(heard => heard.Split('-')[0] == sound);

    protected void Drag(Node from, Node to, float seconds = 0.2f) => Play.Drag(from, to, seconds);

    /// <summary>Goes from one to the other, and stays down there.</summary>
    protected void Hold(Node from, Node to)
    {
        foreach (var (phase, share) in new[] { (TouchPhase.Began, 0), (TouchPhase.Moved, 0.5f), (TouchPhase.Moved, 1) })
            Play.Touch(phase, Vector2.Lerp(Fingers.PlaceOf(from), Fingers.PlaceOf(to), share));
    }

    protected void GoBack()
    {
        Managers.LocationManager.GoBack();
        Play.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
    }
}
