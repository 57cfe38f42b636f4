using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Layouts;

/// <summary>Keeps all layouts up to date, once in each step after everybody has moved.</summary>
public sealed class Arranging
{
    // One layout may change what another looks at; deeper nests than this do not occur.
    private const int MostRounds = 12;

    private readonly List<Arranger> _arrangers = [];
    private bool _hasNew;

    public Arranging()
    {
        App.Current.During(Stage.LateUpdate, Arrange);
        App.Current.During(Stage.EndOfFrame, () =>
        {
            // What was created after the layout's turn would otherwise be drawn once as it stands in its template.
            if (_hasNew)
                Arrange();
        });
    }

    /// <summary>Lays out everything on a node and below it at once, also what was moved out of its place.</summary>
    public static void Rebuild(Node node)
    {
        var arranging = App.Current.Get<Arranging>();
        foreach (var arranger in node.FindAll<Arranger>())
            arranger.Forget();
        arranging.Arrange();
    }

    internal void Add(Arranger arranger)
    {
        _arrangers.Add(arranger);
        _hasNew = true;
    }

    internal void Remove(Arranger arranger) => _arrangers.Remove(arranger);

    /// <summary>Lays out whatever has changed.</summary>
    internal void Arrange()
    {
        _hasNew = false;
        for (var round = 0; round < MostRounds; round++)
        {
            var hasChanged = false;
            // Children woke up after their parents, and a parent wants to know their sizes.
            for (var i = _arrangers.Count - 1; i >= 0; i--)
                hasChanged |= _arrangers[i].ArrangeIfChanged();
            if (!hasChanged)
                return;
        }
    }
}
