namespace Pelmora.Frame.Dialogs;

/// <summary>The base of a part that a dialog adds to itself by name: an entry of a list, a page, a key of a keypad.</summary>
public abstract class DialogModule : Component
{
    private DialogController? _parent;

    public DialogController Parent => _parent ?? throw new InvalidOperationException($"{this} belongs to no dialog yet.");

    /// <summary>The name of its template, unless it takes one of its own.</summary>
    public string Name { get; protected set; } = "";

    public virtual void UpdateContent() { }
    protected virtual void Initialize() { }
    protected virtual void Terminate() { }

    internal void InitializeBase(string name, DialogController parent, Vector2 position)
    {
        (Name, _parent) = (name, parent);
        Node.UseBox().Place = position;
        Initialize();
    }

    internal void TerminateBase()
    {
        Terminate();
        Node.Destroy();
    }
}
