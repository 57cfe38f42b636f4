/*
 * Fits the cheeses into the common ingredient station. The tray tells its base which pieces it
 * has, where they are attached and how large they are, and overrides the steps that differ for
 * cheese: the effect, the entry in the order and the spoken lines. Each CosmicPizzaCheese names
 * this tray as its station and passes its type on as a plain number, which the tray turns back
 * into a Type. A reminder is spoken when the child is idle, and placing a cheese starts its count
 * afresh.
 */
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The tray of cheeses.</summary>
public sealed class CosmicPizzaCheeses : IngredientStation
{
    private const float SecondsUntilReminder = 15;
    private const float EffectScale = 2;

    /// <summary>
    /// Reset leaves this as it is, so it tells of the first cheese since the tray was made, not
    /// since the last pizza.
    /// </summary>
    private bool _hasPlacedCheese;
    private float _reminderTimer;

    public enum Type
    {
        Mozzarella,
        Cheddar,
        Blue,
        Swiss,
    }

    public required CosmicPizzaMonitor Monitor { get; set; }
    public IReadOnlyList<CosmicPizzaCheese> Cheeses { get; set; } = [];

    /// <summary>Holds the cheese on the pizza.</summary>
    public required Node CheeseAttachPoint { get; set; }
    public required Template MozzarellaCheeseEffectPrefab { get; set; }
    public required Template CheddarCheeseEffectPrefab { get; set; }
    public required Template BlueCheeseEffectPrefab { get; set; }
    public required Template SwissCheeseEffectPrefab { get; set; }

    protected override IReadOnlyList<IngredientPiece> Pieces => Cheeses;
    protected override Node AttachPoint => CheeseAttachPoint;
    protected override float PieceScale => 0.8f;

    public override void Reset()
    {
        _reminderTimer = 0;
        base.Reset();
    }

    public void SelectCheese(CosmicPizzaCheese? cheese) => Select(cheese);
    public void AddCheese(CosmicPizzaCheese cheese, Node placed) => Add(cheese, placed);

    /// <summary>These fit into any window, and need not be moved.</summary>
    public void OnDrag(PointerEvent pointer) { }

    protected override void Update()
    {
        // While the monitor's timer is off IsDue is not called, so the idle count stands still
        // instead of running on.
        if (Monitor.IsTimerActive && IdleCount.IsDue(ref _reminderTimer, SecondsUntilReminder))
            Location.PlaySound("CosmicPizza_Cheese_Delay");
        base.Update();
    }

    protected override Node SpawnEffect(IngredientPiece piece, Node placed)
    {
        // Cheddar has no arm of its own: it falls to the last one, as would a type added later
        // without an arm here.
        var effect = ((Type)piece.Kind switch
        {
            Type.Mozzarella => MozzarellaCheeseEffectPrefab,
            Type.Blue => BlueCheeseEffectPrefab,
            Type.Swiss => SwissCheeseEffectPrefab,
            _ => CheddarCheeseEffectPrefab,
        }).Spawn(placed);
        (effect.Position, effect.LocalScale) = (placed.Position, new(EffectScale));
        effect.SetParent(Node);
        // Comes after the change of parent because it is counted from the parent; set earlier, it
        // would follow the placed cheese and not the tray.
        effect.LocalRotation = Quaternion.Identity;
        return effect;
    }

    protected override void Write(IReadOnlyList<int> kinds)
    {
        // The whole list is replaced each time, so kinds must hold all the cheeses and not just
        // the new one; an empty list leaves the order without cheese. The cast works only while
        // Type is based on int, and would throw with another base type.
        Order.Current.Cheeses.Clear();
        Order.Current.Cheeses.AddRange(kinds.Cast<Type>());
    }

    protected override void OnPlaced(IngredientPiece piece)
    {
        _reminderTimer = 0;
        // Spoken only if the very first cheese is a blue one: after Cheddar and then Blue nothing
        // is said.
        if (!_hasPlacedCheese && piece.Kind == (int)Type.Blue)
            Location.PlaySound("CosmicPizza_Blue_Cheese");
        _hasPlacedCheese = true;
    }

    protected override void OnEnough()
    {
        // Praise is for the first order only, while none has been counted yet.
        if (Location.TotalOrderCount == 0)
            Location.PlaySound("CosmicPizza_Perfecto");
    }
}

/// <summary>One of them.</summary>
public sealed class CosmicPizzaCheese : IngredientPiece
{
    public required CosmicPizzaCheeses Cheeses { get; set; }
    public CosmicPizzaCheeses.Type Type { get; set; }

    /// <summary>
    /// The base knows kinds only as numbers, so the order of the enum's members is what SpawnEffect
    /// and Write rely on to get the same cheese back.
    /// </summary>
    public override int Kind => (int)Type;
    protected override IngredientStation Station => Cheeses;
    protected override (float Small, float Large) Bounce => (0.8f, 1.1f);

    /// <summary>
    /// The tray's own name for the base's Place, whose answer is handed on unchanged.
    /// </summary>
    public bool PlaceCheese(float x, float y, bool randomise) => Place(x, y, randomise);
    public bool CanPlaceCheese(float x, float y) => CanPlace(x, y);
}
