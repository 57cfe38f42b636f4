using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The long tray of toppings, which a finger moves to and fro.</summary>
public sealed class CosmicPizzaToppings : IngredientStation
{
    private const float EffectScale = 3;
    private const float HalfPiece = 120;

    public enum Type
    {
        Worm,
        Pepperoni,
        Pretzel,
        Bacon,
        Basil,
        Chilis,
        Cookies,
        Cracker,
        Macaroni,
        Marshmellow,
        Mushrooms,
        Pickles,
        Raisins,
        CandyCanes,
    }

    public IReadOnlyList<CosmicPizzaTopping> Toppings { get; set; } = [];

    /// <summary>Holds the toppings on the pizza.</summary>
    public required Node ToppingAttachPoint { get; set; }
    public required Template ToppingPlacementEffect { get; set; }

    protected override IReadOnlyList<IngredientPiece> Pieces => Toppings;
    protected override Node AttachPoint => ToppingAttachPoint;
    protected override float PieceScale => 0.5f;

    /// <summary>Not all fit on the screen, and a child may not guess that the row can be moved.</summary>
    public void ShowWanted() => Tray.FindInChildren<TrayScroll>()?.Show(
        Order.Request.Toppings.Select(wanted => Toppings.First(topping => topping.Type == wanted).Icon), HalfPiece);

    public void SelectTopping(CosmicPizzaTopping? topping) => Select(topping);
    public void AddTopping(CosmicPizzaTopping topping, Node placed) => Add(topping, placed);

    /// <summary>The wheel over the tray moves it, too.</summary>
    public void OnDrag(PointerEvent pointer) => ScrollRect.OnPointerScroll(pointer);

    /// <summary>A wide window shows them all, and a smaller one would keep the wrong end of the row.</summary>
    protected override void OnEnabled() => Listen(App.Current.Get<Screen>().Resized, ShowWanted);

    protected override Node SpawnEffect(IngredientPiece piece, Node placed)
    {
        var effect = ToppingPlacementEffect.Spawn(placed);
        (effect.Position, effect.LocalScale) = (placed.Position, new(EffectScale));
        return effect;
    }

    protected override void Write(IReadOnlyList<int> kinds)
    {
        Order.Current.Toppings.Clear();
        Order.Current.Toppings.AddRange(kinds.Cast<Type>());
    }

    protected override void OnEnough() => Managers.SoundManager.PlaySound("CosmicPizza_Cook_It");
}

/// <summary>One kind of them.</summary>
public sealed class CosmicPizzaTopping : IngredientPiece
{
    public required CosmicPizzaToppings Toppings { get; set; }
    public CosmicPizzaToppings.Type Type { get; set; }

    public override int Kind => (int)Type;
    protected override IngredientStation Station => Toppings;
    protected override (float Small, float Large) Bounce => (0.75f, 1.2f);

    public bool PlaceTopping(float x, float y, bool randomise) => Place(x, y, randomise);
    public bool CanPlaceTopping(float x, float y) => CanPlace(x, y);
}
