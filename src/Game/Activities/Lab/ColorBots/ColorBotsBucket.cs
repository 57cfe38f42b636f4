/*
 * Carries a bucket of paint from its platform to the finger and on to a robot or back to the
 * location. OnDragged frees it from its parent, and OnDropped or OnRobotHold then tells the
 * platform that it is gone. Despawn hands it to the location and calls Reset, so that the same
 * bucket can be used again. Setup has to come before SetColorPattern, which takes the pattern's
 * picture from the location.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.ColorBots;

public enum ColorBotsBucketState
{
    OnPlatform,
    Dragging,
    RobotHolding,
}

/// <summary>A bucket of paint with a window that shows its colour and pattern.</summary>
public sealed class ColorBotsBucket : Component
{
    private ColorBotsLocation? _location;

    public int DragSpriteOrder { get; set; } = 50;

    /// <summary>Where a finger picks it up.</summary>
    public required Collider ColliderRef { get; set; }
    public required Sprite Bucket { get; set; }
    public required Sprite Fill { get; set; }
    public required Sprite Pattern { get; set; }
    public required Sprite Shadow { get; set; }

    /// <summary>Where paint is left while the bucket drains.</summary>
    public required SpriteMask ContentMask { get; set; }
    public required SortingGroup SortingGrp { get; set; }
    public required Animator AnimatorRef { get; set; }
    public required Particles BubblesFX { get; set; }
    public IReadOnlyList<Particles> PourFXs { get; set; } = [];

    public ColorBotsBucketState State { get; set; }
    public ColorBotsColorPattern? ColorPattern { get; private set; }

    /// <summary>Where it stands, until it has been taken away for good.</summary>
    public ColorBotsPlatform? Platform { get; set; }

    public void Setup(ColorBotsLocation location)
    {
        _location = location;
        Reset();
    }

    public void Reset()
    {
        (State, ColliderRef.Enabled, ContentMask.Enabled) = (ColorBotsBucketState.OnPlatform, true, false);
        ToggleMask(true);
        ToggleShadow(true);
        BubblesFX.Play();
    }

    public void SetColorPattern(ColorBotsColorPattern pattern)
    {
        (ColorPattern, Fill.Color) = (pattern, pattern.Color);
        // An index past the end gives no picture, and so does a call before Setup.
        Pattern.Picture = _location?.Patterns.ElementAtOrDefault(pattern.PatternIndex);
        foreach (var pour in PourFXs)
            pour.Colors = [pattern.Color];
    }

    public void OnDragged()
    {
        State = ColorBotsBucketState.Dragging;
        Node.SetParent(null);
        ToggleShadow(false);
        ToggleMask(false);
        SetSpriteOrder(DragSpriteOrder);
        // Only Reset turns this on again, so the bucket cannot be picked up a second time while it
        // is dragged or held.
        ColliderRef.Enabled = false;
    }

    /// <summary>Lets its platform bring another one.</summary>
    public void ResetPlatform(bool sameColorPattern)
    {
        // The link is cut right after this, so a second call tells the platform nothing.
        Platform?.OnBucketDespawned(sameColorPattern);
        Platform = null;
    }

    public void OnDropped()
    {
        // Has to come before Despawn, which cuts the link to the platform without telling it.
        ResetPlatform(_location?.IsRobotColorPattern(ColorPattern) == true);
        Despawn();
    }

    public void OnRobotHold()
    {
        State = ColorBotsBucketState.RobotHolding;
        ResetPlatform(false);
    }

    public void Despawn()
    {
        Node.SetParent(null);
        Platform = null;
        if (_location == null)
        {
            Node.Destroy();
            return;
        }

        _location.DespawnBucket(this);
        // Undoes the changes of dragging and draining for the next use, but leaves the sprite
        // order and the colour as they were.
        Reset();
    }

    /// <summary>The paint runs out.</summary>
    public void Drain()
    {
        (ContentMask.FrontOrder, ContentMask.BackOrder, ContentMask.Enabled) = (SortingGrp.Order + 2, SortingGrp.Order - 2, true);
        (Pattern.Masking, Fill.Masking) = (SpriteMasking.Inside, SpriteMasking.Inside);
        AnimatorRef.SetTrigger("Drain");
        BubblesFX.Stop();
    }

    /// <summary>Masked, it is seen only above the floor.</summary>
    public void ToggleMask(bool masked)
    {
        var masking = masked ? SpriteMasking.Inside : SpriteMasking.None;
        (Bucket.Masking, Fill.Masking, Pattern.Masking, Shadow.Masking, BubblesFX.Masking) =
            (masking, masking, masking, masking, masking);
    }

    public void ToggleShadow(bool show) => Shadow.Node.IsSwitchedOn = show;

    public void SetSpriteOrder(int order)
    {
        // With 50, the bucket is at 50, pattern and bubbles at 49, fill at 48 and shadow at 47.
        // The mask's range shrinks to a single order here, and Drain widens it to 48 up to 52, so
        // a call after Drain would close it again.
        SortingGrp.Order = Bucket.Order = ContentMask.FrontOrder = ContentMask.BackOrder = order;
        (Pattern.Order, Fill.Order, Shadow.Order, BubblesFX.Order) = (order - 1, order - 2, order - 3, order - 1);
    }
}
