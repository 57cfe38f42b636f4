/*
 * Closes the page and has the game download its content with the cache cleared, if the device is
 * online; otherwise it only shows a message.
 */
using Pelmora.Engine.Platform;

namespace Pelmora.Parents.Page.Modules;

/// <summary>Fetches the newest content. Without a connection everything stays as it is.</summary>
public sealed class ParentModuleRefreshBundlesCtrl : ParentModuleModule
{
    /// <summary>
    /// Set when the refresh starts and not reset here, so a second press does nothing. An offline
    /// press returns before it is set and can be repeated.
    /// </summary>
    private bool _leaving;

    public override bool ShouldLoad => Managers.AssetBundleHelperManager.RemoteURL.Length > 0;

    public void RefreshAssets()
    {
        if (_leaving)
            return;
        if (!Device.Current.IsOnline)
        {
            var texts = Managers.LocalizationManager;
            GenericMessage_Ctrl.Show(texts.GetText("parents-refresh"), texts.GetText("parents-refresh-offline"));
            return;
        }

        _leaving = true;
        Log.Message("Select Refresh Assets");
        Managers.DialogManager.Remove(Parent.Name);
        Managers.Game.DownlaodLatestGameAssets(clearCache: true);
    }
}
