using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug;

/// <summary>The frame for what is known of a member of the family. Nothing fills it yet.</summary>
public sealed class MemberDebugDialog_Ctrl : SlidingDialog
{
    public required Text MemberNameText { get; set; }
    public required Text IsParentText { get; set; }
    public required Text IsDirtyText { get; set; }
    public required Text LastModifiedText { get; set; }
    public required Text LastRemoteText { get; set; }
    public required TextField AvatarInput { get; set; }

    public void OnBackButton() => Managers.DialogManager.Hide(Name);
}
