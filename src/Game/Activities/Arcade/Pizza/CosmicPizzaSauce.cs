using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>A pot of sauce with its ladle.</summary>
public sealed class CosmicPizzaSauce : Component
{
    private static readonly Vector3 Dipped = new(0.4f);
    private static readonly Vector3 AtRest = new(0.5f);

    public required CosmicPizzaSauces Sauces { get; set; }
    public required Node Ladle { get; set; }
    public required PointerEvents EventTrigger { get; set; }
    public CosmicPizzaSauces.Type Type { get; set; }

    /// <summary>The pattern that it paints with.</summary>
    [NamesEntry<PatternsData>(nameof(PatternsData.Patterns))] public required string SauceID { get; set; }

    /// <summary>Shown while the child paints with it.</summary>
    public required Node SelectedIcon { get; set; }

    public string ID => SauceID;

    public void SetSelected(CosmicPizzaSauce? sauce)
    {
        SelectedIcon.IsSwitchedOn = sauce?.Type == Type;
        if (SelectedIcon.IsSwitchedOn)
            Managers.SoundManager.PlaySound("CosmicPizza_Ladle_Sauce_Can");
    }

    protected override void OnCreated()
    {
        Listen<Action<PointerEvent>>(EventTrigger.Click, OnClick);
        // All else in the kitchen is dragged onto the pizza, so this is tried too.
        Listen<Action<PointerEvent>>(EventTrigger.BeginDrag, _ => Choose());
    }

    private void OnClick(PointerEvent pointer)
    {
        if (!pointer.IsDragging)
            Choose();
    }

    private void Choose()
    {
        Dip();
        Sauces.SelectSauce(this);
    }

    public void Dip()
    {
        var bounce = Tween.CreateSet("bounce");
        bounce.AddTrack(0).AddScaleTo(Ladle, Dipped, 0.1f, EaseType.EaseOutQuad);
        bounce.AddTrack(0).AddScaleTo(Ladle, AtRest, 0.4f, EaseType.EaseOutBounce);
        bounce.Play();
    }
}
