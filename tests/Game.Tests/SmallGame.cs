using System.Reflection;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests;

/// <summary>The game without a window, with only the managers that a test asks for.</summary>
public sealed class SmallGame : HeadlessApp
{
    public SmallGame(int seed = 1, string contentFolder = "")
        : base(seed, contentFolder, typeof(Managers).Assembly, Assembly.GetExecutingAssembly())
    {
        GameLayers.NameAll();
        JobQueue.Instance.WaitsForWorkers = true;
    }

    /// <summary>Adds a manager that is up at once.</summary>
    public T Add<T>() where T : ManagerBase, new()
    {
        var manager = new Node(typeof(T).Name, null).Add<T>();
        manager.InitState = InitState.Initializing;
        manager.Run(manager.RunInitialization());
        for (var i = 0; i < 100 && !manager.IsInitialized; i++)
            Step();
        return manager;
    }

    /// <summary>Adds the dialog manager and canvases of these names.</summary>
    public DialogManager AddDialogs(params string[] canvases)
    {
        foreach (var name in canvases)
        {
            var canvas = new Node(name);
            canvas.Add<Canvas>();
            canvas.Add<CanvasControl>();
        }

        return Add<DialogManager>();
    }

    /// <summary>Plays on until something is so; fails when that takes longer than a minute.</summary>
    public void Until(Func<bool> isSo)
    {
        for (var i = 0; i < 3600; i++)
        {
            if (isSo())
                return;
            Step();
        }

        throw new TimeoutException($"It has not happened. Logged:\n{string.Join('\n', Logged)}");
    }
}
