using Pelmora.Engine.Interface.Layouts;
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Page.Modules;

/// <summary>A card with a few words, which may lead to a page on the web.</summary>
public class ParentModuleAlertCtrl : ParentModuleModule
{
    /// <summary>What the heading and the edges of the card take.</summary>
    private const float Frame = 115;

    private string _id = "";

    public required Text Title { get; set; }
    public required Text Body { get; set; }
    public required Node Container { get; set; }

    /// <summary>Shown when there is something to open.</summary>
    public Node? LinkSign { get; set; }
    public string Link { get; set; } = "";

    public override IEnumerator<Step> SetContent(ParentContentData content, ParentPanelModule panel)
    {
        yield return Step.Through(base.SetContent(content, panel));
        if (content.Settings.Split(';', 2) is [{ Length: > 0 } body, .. var address])
        {
            Body.SetLocalizedText(body);
            Link = address is [var link] ? link : Link;
        }

        Title.SetLocalizedText(content.Label);
        LinkSign?.IsSwitchedOn = Link.Length > 0;
        yield return Step.NextFrame;

        UpdateContent();
        _id = content.Id;
        SaveUtil.MarkParentAlertAsSeen(_id);
    }

    public override void UpdateContent()
    {
        var height = TextBlocks.FitHeight(Body.Node, Body) + Frame;
        foreach (var node in new[] { Node, Container })
            node.UseBox().Size = node.UseBox().Size with { Y = height };
    }

    /// <summary>Behind the gate: the child may have the mouse back by now.</summary>
    public virtual void OpenLink()
    {
        if (Link.Length > 0)
            GrownUpGate.OpenAddress(Link);
    }
}

/// <summary>Tells what there is to play.</summary>
public sealed class ParentModuleFeaturesCtrl : ParentModuleAlertCtrl;

/// <summary>Tells of films.</summary>
public sealed class ParentModuleTrailerCtrl : ParentModuleAlertCtrl;

/// <summary>Tells how it all begins. The grown-up has only just come, so its link opens at once.</summary>
public sealed class ParentModuleIntroCtrl : ParentModuleAlertCtrl
{
    public override void OpenLink()
    {
        if (Link.Length > 0)
            GrownUpGate.OpenAtOnce(Link);
    }
}

/// <summary>Asks for a few answers on the web. Without an address there is nothing to ask.</summary>
public sealed class ParentModuleSurveyCtrl : ParentModuleAlertCtrl
{
    public override IEnumerator<Step> SetContent(ParentContentData content, ParentPanelModule panel)
    {
        Link = ServiceSettings.Current.Links.Survey;
        yield return Step.Through(base.SetContent(content, panel));
        Node.IsSwitchedOn = Link.Length > 0;
    }

    public void OnClick()
    {
        Node.IsSwitchedOn = false;
        Managers.SaveManager.DeviceSave.SurveySeenCount = SurveyLocation.MAX_SURVEY_APPEARANCES;
        OpenLink();
        Restack();
    }
}

/// <summary>Questions that many have, each with an answer that unfolds.</summary>
public sealed class ParentModuleFAQCtrl : ParentModuleAlertCtrl
{
    public required Column ParentLayoutGroup { get; set; }
    public required Node ParentRect { get; set; }

    /// <summary>The answers.</summary>
    public IReadOnlyList<Node> Sections { get; set; } = [];

    /// <summary>Questions about the form for letters, which is not always there.</summary>
    public IReadOnlyList<Node> CustomerSupportSections { get; set; } = [];

    /// <summary>Questions about accounts, for where one can have any.</summary>
    public IReadOnlyList<Node> AccountSections { get; set; } = [];

    public void OpenCloseSection(int index)
    {
        if (index < Sections.Count)
            Sections[index].IsSwitchedOn = !Sections[index].IsSwitchedOn;
        Restack();
    }

    public override void UpdateContent()
    {
        base.UpdateContent();
        Node.UseBox().Size = Node.UseBox().Size with { Y = ParentLayoutGroup.PreferredHeight };
    }

    protected override void OnCreated()
    {
        foreach (var answer in Sections)
            answer.IsSwitchedOn = false;
        foreach (var question in CustomerSupportSections)
            question.IsSwitchedOn = ParentModuleContactCtrl.HasForm;
        foreach (var question in AccountSections)
            question.IsSwitchedOn = Managers.AccountManager.KCloudClient != null;
    }
}
