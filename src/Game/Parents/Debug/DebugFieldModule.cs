using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug;

/// <summary>A row of a label and its value. What may be copied stands in a field that can be picked.</summary>
public sealed class DebugFieldModule : DialogModule
{
    private bool _copyable;

    public required Text Label { get; set; }
    public required Text Field { get; set; }
    public required TextField Input { get; set; }
    public required Node CopyImage { get; set; }

    public void SetUp(string label, string content, bool copyable)
    {
        (Label.Content, _copyable) = (label, copyable);
        Input.Node.IsSwitchedOn = CopyImage.IsSwitchedOn = copyable;
        Field.Node.IsSwitchedOn = !copyable;
        UpdateValue(content);
    }

    public void UpdateValue(string value)
    {
        if (_copyable)
            Input.Content = value;
        else
            Field.Content = value;
    }

    public void Clear() => Field.Content = Input.Content = "";
}
