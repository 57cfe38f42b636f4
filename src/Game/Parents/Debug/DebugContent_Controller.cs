namespace Pelmora.Parents.Debug;

/// <summary>
/// The base of every page of the menu. A page fills itself when it is first seen, and cleans up in
/// <see cref="DialogController.OnTerminate"/> each time that it is left.
/// </summary>
public abstract class DebugContent_Controller : DialogController
{
    protected const string MenuDialog = "DebugDialog";

    private readonly Dictionary<string, DebugFieldModule> _fields = [];

    /// <summary>What its tab says.</summary>
    public string SectionName { get; set; } = "";
    public DebugMenuTab_Module? MyTab { get; set; }

    /// <summary>A page that wants to fill itself anew on the next visit takes it back.</summary>
    protected bool IsInitialized { get; set; }

    protected virtual void Initialize() { }

    public virtual void Activate()
    {
        Node.IsSwitchedOn = true;
        MyTab?.MarkSelected(true);
        if (IsInitialized)
            return;
        IsInitialized = true;
        Initialize();
    }

    public virtual void Deactiviate()
    {
        Node.IsSwitchedOn = false;
        MyTab?.MarkSelected(false);
        OnTerminate();
    }

    protected static void CloseMenu() => Managers.DialogManager.Remove(MenuDialog);

    /// <summary>Adds a row of a label and its value, which is found again by its id.</summary>
    protected void AddField(string id, string label, string value, Node container, float y, bool copyable = false)
    {
        var field = AddModule<DebugFieldModule>("FieldModule", container, new(0, y))!;
        field.SetUp(label, value, copyable);
        _fields[id] = field;
    }

    protected void UpdateField(string id, string value) => _fields.GetValueOrDefault(id)?.UpdateValue(value);

    public void ClearText()
    {
        foreach (var field in _fields.Values)
            field.Clear();
    }

    /// <summary>Adds a row to a list, which grows with it.</summary>
    protected T AddRow<T>(string module, Node list, int index, float height) where T : DialogModule
    {
        SetHeight(list, height * (index + 1));
        return AddModule<T>(module, list, new(0, -height * index))!;
    }

    /// <summary>Adds a row of its own kind to a list that places them itself. It is found by the name.</summary>
    protected static T SpawnRow<T>(Template template, Node list, string name, List<T> rows) where T : Component
    {
        var row = template.Spawn<T>(list);
        row.Node.Name = name;
        rows.Add(row);
        return row;
    }

    protected static void DestroyRows<T>(List<T> rows) where T : Component
    {
        rows.ForEach(row => row.Node.Destroy());
        rows.Clear();
    }

    protected static void SetHeight(Node list, float height) => list.UseBox().Size = list.UseBox().Size with { Y = height };
}
