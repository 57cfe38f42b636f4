namespace Pelmora.Content;

/// <summary>
/// A data file of the content, read at the start and given out by <see cref="DataHub"/>. It is a text "Class.json" with one
/// object, whose keys are the fields of the class.
/// </summary>
public abstract class DataFile : BaseData
{
    public int Version;
    public string Tag = "";
    public string MinAppVersion = "";
}
