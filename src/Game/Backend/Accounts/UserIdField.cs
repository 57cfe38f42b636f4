/*
 * Puts the backend user's id into a text at start and again on each press; whether the node is
 * switched on is decided once, at start.
 */
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Texts;

namespace Pelmora.Backend.Accounts;

/// <summary>Shows the hosted backend's user id, for a grown-up who writes to support.</summary>
public sealed class UserIdField : Component, IPointerDown
{
    public required Text TextField { get; set; }
    public bool OnlyShowOnFailedLoad { get; set; }

    public bool ShouldShowUserId => Managers.BackendManager.InitState is InitState.Initialized or InitState.Complete
        && (!OnlyShowOnFailedLoad || Managers.SaveManager.DeviceSave.LastLoadUnsuccessful);

    public void OnPointerDown(PointerEvent pointer) => ShowId();

    protected override void OnStart()
    {
        ShowId();
        Node.IsSwitchedOn = ShouldShowUserId;
    }

    private void ShowId()
    {
        // Without a user the text keeps what it had, so a press after a later sign-in can still
        // fill it.
        if (Managers.BackendManager.User is { UserId: var id })
            TextField.Content = id;
    }
}
