namespace Pelmora.Engine.Drawing;

/// <summary>Puts into the stencil whatever masks the next sprite is to be drawn with, when they are not there already.</summary>
internal sealed class SpriteMasks
{
    private readonly List<SpriteMask> _wanted = [];
    private readonly List<SpriteMask> _drawn = [];
    private bool _isFresh;

    /// <summary>All that are switched on.</summary>
    public IReadOnlyList<SpriteMask> Running { get; set; } = [];

    /// <summary>Forgets what is in the stencil.</summary>
    public void Restart() => _isFresh = true;

    public void Apply(DrawList list, Drawable thing)
    {
        _wanted.Clear();
        for (var i = 0; i < Running.Count; i++)
        {
            if (Running[i].WorksOn(thing))
                _wanted.Add(Running[i]);
        }

        if (!_isFresh && AreSame())
            return;
        _isFresh = false;
        _drawn.Clear();
        _drawn.AddRange(_wanted);
        list.StartSpriteMask();
        for (var i = 0; i < _drawn.Count; i++)
        {
            list.MaskCutoff = _drawn[i].AlphaCutoff;
            _drawn[i].Draw(list);
        }

        list.EndSpriteMask();
    }

    private bool AreSame()
    {
        if (_wanted.Count != _drawn.Count)
            return false;
        for (var i = 0; i < _wanted.Count; i++)
        {
            if (_wanted[i] != _drawn[i])
                return false;
        }

        return true;
    }
}
