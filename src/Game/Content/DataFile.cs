namespace Pelmora.Content;

/// <summary>
/// A data file of the content, read at the start and given out by <see cref="DataHub"/>. It is a text "Class.json" with one
/// object, whose keys are the fields of the class. The hub finds the class by itself; only those of the save area are the
/// child's own files instead.
/// </summary>
public abstract class DataFile : BaseData
{
    public int Version;
    public string Tag = "";
    public string MinAppVersion = "";

    /// <summary>Runs when the hub has read it.</summary>
    public virtual void PostLoadInit() { }
}

/// <summary>For a data file that is not called as its class, or not read with all the others.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class DataAssetAttribute(string name) : Attribute
{
    public string Name => name;
    public DataBatch Batch { get; set; }
}

/// <summary>When the hub reads a data file.</summary>
public enum DataBatch
{
    First,
    Second,
    OnRequest,
}
