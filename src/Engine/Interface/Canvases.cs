using Pelmora.Engine.Running;

namespace Pelmora.Engine.Interface;

/// <summary>All running canvases; keeps them in front of their cameras.</summary>
public sealed class Canvases
{
    private readonly List<Canvas> _running = [];

    public Canvases()
    {
        App.Current.During(Stage.Input, Fit);
        App.Current.During(Stage.LateUpdate, Fit);
    }

    public IReadOnlyList<Canvas> Running => _running;

    internal void Add(Canvas canvas) => _running.Add(canvas);
    internal void Remove(Canvas canvas) => _running.Remove(canvas);

    private void Fit()
    {
        for (var i = 0; i < _running.Count; i++)
            _running[i].Fit();
    }
}
