namespace Pelmora.Activities.Lab.ColorBots;

/// <summary>Shows how many robots are still to be served.</summary>
public sealed class ColorBots_Ctrl : LabGame_Ctrl
{
    public void LoadObjectives(int count) => LoadObjectives("ColorBotsObjective_Module", count);
    public void Show(bool isShown) => DialogGrp.Alpha = isShown ? 1 : 0;
}
