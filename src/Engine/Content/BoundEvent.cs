using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Content;

/// <summary>Something that happens to a component. Content binds operations to it, code adds handlers.</summary>
public class BoundEvent : IListenable<Action>
{
    private readonly List<Binding> _bindings = [];
    private Action? _handlers;

    public virtual bool IsBound => _bindings.Count > 0 || _handlers != null;

    public void Add(Action handler) => _handlers += handler;
    public void Remove(Action handler) => _handlers -= handler;

    /// <summary>First what the content has bound, in its order, then the handlers.</summary>
    public void Invoke() => Tell(null);

    internal void Bind(Binding binding) => _bindings.Add(binding);

    private protected void Tell(object? news)
    {
        for (var i = 0; i < _bindings.Count; i++)
            _bindings[i].Call(news);
        _handlers?.Invoke();
    }
}

/// <summary>
/// An event with news, which is handed to bound operations that have a place for it and no argument of their own.
/// </summary>
public class BoundEvent<T> : BoundEvent, IListenable<Action<T>>
{
    private Action<T>? _handlers;

    public override bool IsBound => _handlers != null || base.IsBound;

    public void Add(Action<T> handler) => _handlers += handler;
    public void Remove(Action<T> handler) => _handlers -= handler;

    public void Invoke(T news)
    {
        Tell(news);
        _handlers?.Invoke(news);
    }
}
