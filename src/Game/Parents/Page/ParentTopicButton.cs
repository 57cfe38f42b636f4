using System.Globalization;
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Page;

/// <summary>Leads to a part of the page. All together look like one long bar with round ends.</summary>
public sealed class ParentTopicButton : Component
{
    private ParentPage_Ctrl? _ctrl;
    private string _topicId = "";

    /// <summary>A round end on the left; the last button turns it round.</summary>
    public required Image Cap { get; set; }
    public required Image Fill { get; set; }
    public required Text Topic { get; set; }

    /// <summary>Shown while the page stands there.</summary>
    public required Node Marker { get; set; }

    public void Setup(string label, string topic, Color color, bool isFirst, bool isLast, ParentPage_Ctrl page)
    {
        (_ctrl, _topicId) = (page, topic.ToLower(CultureInfo.CurrentCulture));
        Topic.SetLocalizedText(label, toUpper: true);
        var isEnd = isFirst || isLast;
        (Cap.Node.IsSwitchedOn, Fill.Node.IsSwitchedOn) = (isEnd, !isEnd);
        (isEnd ? Cap : Fill).Color = color;
        if (isLast)
            Cap.Node.LocalScale = new(-1, 1, 1);
    }

    public void Select() => _ctrl?.SelectTopic(_topicId);
}
