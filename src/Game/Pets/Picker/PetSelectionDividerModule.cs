namespace Pelmora.Pets.Picker;

/// <summary>Whatever stands in the row of the pet picker, and steps back while one pet is edited.</summary>
public interface IPetSelectionScrollModule
{
    void Fade(bool fadeIn);
}

/// <summary>Stands between the companions and the child's own pets.</summary>
public sealed class PetSelectionDividerModule : PageDivide_Module, IPetSelectionScrollModule
{
    private GroupFade? _fade;

    public required CanvasGroup CanvasGroup { get; set; }

    public void Fade(bool fadeIn) => (_fade ??= new(this, CanvasGroup)).Fade(fadeIn);
}
