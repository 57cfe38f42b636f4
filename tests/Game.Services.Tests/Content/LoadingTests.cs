/*
 * Follows text assets through the bundle manager, from the request to the moment the garbage
 * collector may take them. Begin writes three files, and Load requests one and notes its name in
 * _arrived when it comes. Whether an asset has left memory is seen through a weak reference, after
 * unused assets are unloaded and a collection is forced.
 */
using System.Runtime.CompilerServices;
using Pelmora.Engine.Content;
using Pelmora.Engine.Running;

namespace Pelmora.Tests.Content;

/// <summary>
/// Assets as they are loaded and given back. Two large texts do not come in one frame, and the small one would.
/// </summary>
public sealed class LoadingTests
{
    private readonly List<string> _arrived = [];
    private HeadlessGame _game = null!;
    private AssetBundleHelperManager _bundles = null!;

    [SetUp]
    public void Begin()
    {
        _arrived.Clear();
        _game = new();
        _game.Write("First.txt", new('1', 700_000));
        _game.Write("Second.txt", new('2', 700_000));
        _game.Write("Small.txt", "3");
        _bundles = _game.Add<AssetBundleHelperManager>();
    }

    [TearDown]
    public void End() => _game.Dispose();

    [TestCase("load come back", false, TestName = "What is given back leaves the memory")]
    [TestCase("load load come back", true, TestName = "What two have loaded stays when one gives it back")]
    [TestCase("sticky come back", true, TestName = "What is sticky stays")]
    [TestCase("load back come", false, TestName = "What is given back before it has come leaves too")]
    [TestCase("load stop load come back", false, TestName = "A load that is cut short holds nothing")]
    public void Holds(string deeds, bool stays)
    {
        // First is requested ahead of Second, so that Second is still under way when a case gives
        // it back or stops it without waiting.
        Load("First");
        FrameTask? load = null;
        // Plays the deeds in order. In "load load come back" two requests are met by one return,
        // so the asset stays; in "load stop load come back" the stopped request must not count, so
        // one return is enough. A stop needs a load before it.
        foreach (var deed in deeds.Split(' '))
        {
            if (deed == "come")
                _game.Until(() => _bundles.ActiveLoadCount == 0);
            else if (deed == "back")
                _bundles.UnloadAssetFromMap<TextAsset>("Second");
            else if (deed == "stop")
                load!.Stop();
            else
                load = Load("Second", deed == "sticky");
        }

        var asset = Watch("Second");
        _bundles.Run(_bundles.UnloadUnusedAssets());
        GC.Collect();
        Assert.That(asset.IsAlive, Is.EqualTo(stays));
    }

    [Test]
    public void AssetsComeInTheirOrderAndAShutDownWaitsForTheLast()
    {
        Array.ForEach(["First", "Second", "Small"], name => Load(name));
        var underWay = new List<int>();
        // The callback records how many loads are open when it runs; a list with a single 0 shows
        // that it ran once, and after the last load.
        _bundles.ShutDown(() => underWay.Add(_bundles.ActiveLoadCount));
        _game.Advance(1);

        Assert.That(string.Join(' ', _arrived), Is.EqualTo("First Second Small"));
        Assert.That(underWay, Is.EqualTo(new[] { 0 }));
    }

    /// <summary>
    /// Kept out of line so that no strong reference to the asset lingers in the caller's frame and
    /// keeps it alive.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference Watch(string name) => new(Assets.Current.Find<TextAsset>(name));

    private FrameTask Load(string name, bool sticky = false) =>
        _bundles.Run(_bundles.LoadAssetAsyncFromMap<TextAsset>(name, sticky, _ => _arrived.Add(name)));
}
