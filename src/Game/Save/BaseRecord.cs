using System.Text;

namespace Pelmora.Save;

/// <summary>A part of the player document. It knows whether it holds changes that no file has yet.</summary>
public abstract class BaseRecord
{
    private bool _dirty;

    public virtual SaveRecordType RecordType => SaveRecordType.Session;
    public bool IsDirty => _dirty;

    public void Clean() => _dirty = false;

    /// <summary>Takes over what only the copy in the cloud has, and tells which of the two must be written anew.</summary>
    public virtual void Merge(BaseRecord? server, out bool serverChanged, out bool localChanged, StringBuilder log) =>
        (serverChanged, localChanged) = (false, false);

    protected internal void MarkDirty() => _dirty = true;
}

/// <summary>A record that is merged with its copy in the cloud.</summary>
public abstract class MergedRecord<T> : BaseRecord where T : MergedRecord<T>
{
    /// <summary>What the log of a merge calls it.</summary>
    protected virtual string Title => RecordType.ToString();

    /// <summary>False leaves it to the document to remember that a merge has changed the record.</summary>
    protected virtual bool IsMarkedByMerge => true;

    public sealed override void Merge(BaseRecord? server, out bool serverChanged, out bool localChanged, StringBuilder log)
    {
        var merge = new RecordMerge(log);
        log.AppendLine($"    Merge {Title}:");
        if (server is T other)
        {
            Merge(other, merge);
            log.AppendLine("    ----------");
        }

        (serverChanged, localChanged) = (merge.ServerChanged, merge.LocalChanged);
        if (localChanged && IsMarkedByMerge)
            MarkDirty();
    }

    protected abstract void Merge(T server, RecordMerge merge);
}
