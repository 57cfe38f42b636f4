namespace Pelmora.Frame.Dialogs;

/// <summary>A dialog. Its sounds are looked for among those of the scene that names it.</summary>
public sealed class NamesDialogAttribute : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        Brings(name)?.Holds<DialogController>() == true ? null : $"no dialog '{name}'";
    public override Template? Brings(string name) => Assets.Current.Find<Template>(name);
}
