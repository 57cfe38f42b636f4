namespace Pelmora.Activities.Lab.Crafting;

/// <summary>Takes something away as long as the tool box is open, which needs its place.</summary>
public sealed class StepsBackForTools : Component
{
    public required Node Thing { get; set; }

    protected override void Update() =>
        Thing.IsSwitchedOn = Managers.DialogManager.GetActiveDialog<ColoringHud_Ctrl>("ColoringHud") is not { NeedsRoom: true };
}
