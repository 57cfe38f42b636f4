/*
 * Takes the box from open to closed for one pizza. Reset puts the still front in place and hides
 * the two closing layers, OnReveal starts the idle clips and the sparkle, and OnClose swaps the
 * layers, plays the closing clips and moves the game on a second later. IsClosed lets this last
 * step happen once between two calls of Reset.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The pizza lies in its open box, and a tap closes the lid.</summary>
public sealed class CosmicPizzaBox : Component
{
    [NamesClip(nameof(BoxSkeletonAnimationBackground))] private const string PizzaBoxOpenIdleAnimationName =
        "04_PizzaBox_OpenIdle";
    [NamesClip(nameof(BoxSkeletonAnimationBackground))] private const string PizzaBoxBackgroundAnimationName =
        "01_PizzaBox_Background";
    [NamesClip(nameof(BoxSkeletonAnimationMidground))] private const string PizzaBoxMiddlegroundAnimationName =
        "02_PizzaBox_MiddleGround";
    [NamesClip(nameof(BoxSkeletonAnimationForeground))] private const string PizzaBoxForegroundAnimationName =
        "03_PizzaBox_Foreground";

    /// <summary>
    /// The sparkle of the open box, null when there is none. This class spawns it and has to
    /// destroy it.
    /// </summary>
    private Node? _effectAnimator;

    public required Template EffectAnimatorPrefab { get; set; }
    public required Node EffectParent { get; set; }
    public required CosmicPizzaLocation PizzaLocation { get; set; }

    // The box in three layers, the pizza lying between the first two.
    public required Skeleton BoxSkeletonAnimationBackground { get; set; }
    public required Skeleton BoxSkeletonAnimationMidground { get; set; }
    public required Skeleton BoxSkeletonAnimationForeground { get; set; }

    // Seen only while the box closes.
    public required Drawable BoxMidgroundMeshRenderer { get; set; }
    public required Drawable BoxForegroundMeshRenderer { get; set; }

    /// <summary>The front of the open box.</summary>
    public required Sprite BoxForegroundIdleSprite { get; set; }

    /// <summary>From the child's tap on, until the next pizza.</summary>
    public bool IsClosed { get; private set; }

    public void Reset()
    {
        IsClosed = false;
        ShowClosingLayers(false);
        DestroySparkle();
    }

    public void OnReveal()
    {
        // A second reveal without a Reset between would otherwise leave the first sparkle behind
        // with nothing to remove it.
        DestroySparkle();
        _effectAnimator = EffectAnimatorPrefab.Spawn(EffectParent);
        Managers.SoundManager.PlaySound("PetWash_AllCleanSpin");
        BoxSkeletonAnimationBackground.Play(PizzaBoxOpenIdleAnimationName);
        BoxSkeletonAnimationMidground.Play(PizzaBoxOpenIdleAnimationName);
        BoxSkeletonAnimationForeground.Play(PizzaBoxOpenIdleAnimationName);
    }

    public void OnClose()
    {
        // A tap is ignored until the station is ready, and again once the lid is closing.
        if (!PizzaLocation.IsStationReady || IsClosed)
            return;
        // Set before the wait, so that further taps during that second don't call OnContinue
        // again.
        IsClosed = true;
        Managers.SoundManager.PlaySound("CosmicPizza_Box_Shuffling");
        // Without this the middle and front layers would play their clips unseen, behind the still
        // picture of the open front.
        ShowClosingLayers(true);
        BoxSkeletonAnimationBackground.Play(PizzaBoxBackgroundAnimationName);
        BoxSkeletonAnimationMidground.Play(PizzaBoxMiddlegroundAnimationName);
        BoxSkeletonAnimationForeground.Play(PizzaBoxForegroundAnimationName);
        DestroySparkle();
        // Gives the closing clips a second to be seen before the game goes on.
        Tween.Wait(1, PizzaLocation.OnContinue, "pizzabox");
    }

    protected override void OnDestroyed() => DestroySparkle();

    private void ShowClosingLayers(bool areShown)
    {
        // The moving layers and the still front take turns: one is shown exactly when the other is
        // hidden.
        BoxMidgroundMeshRenderer.Enabled = BoxForegroundMeshRenderer.Enabled = areShown;
        BoxForegroundIdleSprite.Enabled = !areShown;
    }

    private void DestroySparkle()
    {
        // Works with no sparkle too. The field is cleared so that the next call, from OnClose,
        // Reset or OnDestroyed, doesn't destroy the same node twice.
        _effectAnimator?.Destroy();
        _effectAnimator = null;
    }
}
