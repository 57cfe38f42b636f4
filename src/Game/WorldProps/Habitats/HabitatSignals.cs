using Pelmora.WorldProps.Habitats.Beach;
using Pelmora.WorldProps.Habitats.Cave;

namespace Pelmora.WorldProps.Habitats;

/// <summary>What the toys of a habitat tell each other.</summary>
public static class HabitatSignals
{
    extension(SignalType)
    {
        /// <summary>A pearl has been picked up.</summary>
        public static SignalType<HabitatTreasure> HabitatTreasureMoved => new();

        public static SignalType<ColorJewel> CaveJewelPickedUp => new();

        /// <summary>It has come to rest.</summary>
        public static SignalType<ColorJewel> CaveJewelDropped => new();

        /// <summary>The big cart has left.</summary>
        public static SignalType MineCartActiviated => new();

        /// <summary>The small cart is back.</summary>
        public static SignalType MineCartRouteComplete => new();
    }
}
