namespace Pelmora.Content;

/// <summary>Anything in a data file that has an id.</summary>
public abstract class BaseData
{
    public string Id = "";
}
