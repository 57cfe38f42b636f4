using Pelmora.Activities.Arcade.RainbowRush.Contents;

namespace Pelmora.Activities.Arcade.RainbowRush;

/// <summary>What the pet meets on its way down.</summary>
public static class RainbowRushSignals
{
    extension(SignalType)
    {
        public static SignalType<RainbowRushObstacle> RainbowRushObstacle => new();
        public static SignalType<RainbowRushWall> RainbowRushWall => new();

        /// <summary>The hole, and whether the pet is over it now.</summary>
        public static SignalType<RainbowRushHole, bool> RainbowRushHole => new();
        public static SignalType<RainbowRushSprayZone> RainbowRushSpray => new();
        public static SignalType<RainbowRushSimpleColorName> RainbowRushPaint => new();
        public static SignalType<RainbowRushCollectable> RainbowRushCollect => new();
        public static SignalType<RainbowRushSpeedAdjuster> RainbowRushSpeed => new();
        public static SignalType<RainbowRushAnimationTrigger> RainbowRushAnimate => new();
    }
}
