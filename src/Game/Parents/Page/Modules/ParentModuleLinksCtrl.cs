namespace Pelmora.Parents.Page.Modules;

/// <summary>The last lines of the page: where everything is kept, and what support asks for.</summary>
public sealed class ParentModuleFooterCtrl : ParentModuleModule
{
    /// <summary>The line with the user's id.</summary>
    public required Node UserID { get; set; }
    public required Node QuestionsLink { get; set; }

    /// <summary>Names the folder with all that the child has made.</summary>
    public required Engine.Texts.Text Folder { get; set; }

    public void OpenURL() => GrownUpGate.OpenAddress(ServiceSettings.Current.Links.Questions);

    protected override void OnCreated()
    {
        Folder.SetLocalizedText("parents-folder", false, App.Current.Settings.DataFolder);
        QuestionsLink.IsSwitchedOn = ServiceSettings.Current.Links.Questions.Length > 0;
        if (ManagerDirector.CurrentPlatform == Platform.Amazon || Managers.BackendManager.User == null)
            UserID.IsSwitchedOn = false;
    }
}

/// <summary>The rules for the game and for what it knows.</summary>
public sealed class ParentModuleTermsCtrl : ParentModuleModule
{
    public required Node Terms { get; set; }
    public required Node Privacy { get; set; }

    private static LinkSettings Links => ServiceSettings.Current.Links;

    public override bool ShouldLoad => Links.Terms.Length + Links.PrivacyPolicy.Length > 0;

    public override IEnumerator<Step> SetContent(ParentContentData content, ParentPanelModule panel)
    {
        yield return Step.NextFrame;
    }

    public void SelectPrivacy() => GrownUpGate.OpenAddress(Links.PrivacyPolicy);
    public void SelectTerms() => GrownUpGate.OpenAddress(Links.Terms);

    protected override void OnCreated() =>
        (Terms.IsSwitchedOn, Privacy.IsSwitchedOn) = (Links.Terms.Length > 0, Links.PrivacyPolicy.Length > 0);
}

/// <summary>Asks for stars, where there is a store to give them in.</summary>
public sealed class ParentModuleRateCtrl : ParentModuleModule
{
    public override bool ShouldLoad => StoreRatingPrompt.MayShow;

    public void SelectRateApp() => (Parent as ParentPage_Ctrl)?.ShowRatingFilter(this);
}

/// <summary>Shows what the game is about.</summary>
public sealed class ParentModuleActivityPreviewCtrl : ParentModuleModule
{
    public required Node Container { get; set; }
}
