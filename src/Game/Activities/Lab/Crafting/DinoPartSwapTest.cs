/*
 * Shows one leg, tail, spine and head at a time and plays the idle and break animations on
 * request. OnStart brings the drawables in line with the starting indices; after that, Update
 * reads the switches once a frame, moves the matching index on and clears them all. The leg index
 * also decides which idle trigger and which list of tricks is used, while DinoTricks remembers
 * whose turn it is.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.Crafting;

/// <summary>For whoever animates the dinosaur: steps through its parts and tricks by switches, without the workshop.</summary>
public sealed class DinoPartSwapTest : Component
{
    private readonly DinoTricks _tricks = new();

    public IReadOnlyList<Drawable> Legs { get; set; } = [];
    public IReadOnlyList<Drawable> Tails { get; set; } = [];
    public IReadOnlyList<Drawable> Spines { get; set; } = [];
    public IReadOnlyList<Drawable> Heads { get; set; } = [];
    public Drawable? Umbrella { get; set; }

    // The longer the neck, the longer the body.
    public Drawable? BodyShort { get; set; }
    public Drawable? BodyMedium { get; set; }
    public Drawable? BodyLong { get; set; }

    // As in DinoCraftable.
    [NamesParameter(nameof(Animators))] public IReadOnlyList<string> IdleTriggers { get; set; } = [];
    [NamesParameter(nameof(Animators))] public IReadOnlyList<string> IdleBreakTriggersStandard { get; set; } = [];
    [NamesParameter(nameof(Animators))] public IReadOnlyList<string> IdleBreakTriggersBiped { get; set; } = [];
    [NamesParameter(nameof(Animators))] public IReadOnlyList<string> IdleBreakTriggersShort { get; set; } = [];
    [NamesParameter(nameof(Animators))] public IReadOnlyList<string> IdleBreakTriggersShoes { get; set; } = [];
    public IReadOnlyList<Animator> Animators { get; set; } = [];

    /// <summary>
    /// Setting an index from outside changes no drawable by itself: parts are shown again only in
    /// OnStart or when their switch is used.
    /// </summary>
    public int IndexLegs { get; set; }
    public int IndexTail { get; set; } = DinoTricks.UmbrellaTail;
    public int IndexSpine { get; set; }
    public int IndexHead { get; set; } = 3;

    // Each is a switch that goes out by itself.
    public bool AdvanceLegs { get; set; }
    public bool AdvanceTail { get; set; }
    public bool AdvanceSpine { get; set; }
    public bool AdvanceHead { get; set; }
    public bool IdleBreak { get; set; }

    protected override void OnStart()
    {
        ShowOnly(Legs, IndexLegs);
        ShowOnly(Spines, IndexSpine);
        ShowTail();
        ShowHead();
        Idle();
    }

    protected override void Update()
    {
        if (AdvanceLegs)
        {
            IndexLegs = Next(IndexLegs, Legs);
            ShowOnly(Legs, IndexLegs);
            // Only the legs choose the idle trigger, so the other parts change without starting it
            // again.
            Idle();
        }

        if (AdvanceTail)
        {
            IndexTail = Next(IndexTail, Tails);
            ShowTail();
        }

        if (AdvanceSpine)
        {
            IndexSpine = Next(IndexSpine, Spines);
            ShowOnly(Spines, IndexSpine);
        }

        if (AdvanceHead)
        {
            IndexHead = Next(IndexHead, Heads);
            ShowHead();
        }

        // Comes after the parts, so a break requested together with new legs already takes a trick
        // of those legs.
        if (IdleBreak)
            PlayBreak();
        // Left on, a switch would move its part on in every frame.
        AdvanceLegs = AdvanceTail = AdvanceSpine = AdvanceHead = IdleBreak = false;
    }

    /// <summary>
    /// Wraps around at the end: with 4 parts, 3 is followed by 0. An empty list gives 0, as the
    /// remainder by zero would throw.
    /// </summary>
    private static int Next(int index, IReadOnlyList<Drawable> parts) => parts.Count == 0 ? 0 : (index + 1) % parts.Count;

    /// <summary>
    /// An index outside the list hides all of its parts.
    /// </summary>
    private static void ShowOnly(IReadOnlyList<Drawable> parts, int index)
    {
        for (var i = 0; i < parts.Count; i++)
            parts[i].Enabled = i == index;
    }

    private void ShowTail()
    {
        ShowOnly(Tails, IndexTail);
        Umbrella?.Enabled = IndexTail == DinoTricks.UmbrellaTail;
    }

    /// <summary>
    /// The body follows the head: 0 takes the long one, 1 and 2 the medium, 3 the short, and any
    /// other index none. A body that is not assigned is skipped.
    /// </summary>
    private void ShowHead()
    {
        ShowOnly(Heads, IndexHead);
        BodyLong?.Enabled = IndexHead == 0;
        BodyMedium?.Enabled = IndexHead is 1 or 2;
        BodyShort?.Enabled = IndexHead == 3;
    }

    private void Idle()
    {
        // With no trigger for these legs, the animators are left as they are.
        if (IdleTriggers.ElementAtOrDefault(IndexLegs) is { } trigger)
            SetTrigger(trigger);
    }

    private void PlayBreak()
    {
        // The order must match the leg indices, since Next picks the list by IndexLegs. For index
        // 2 with tricks to play, it also sets a flag on the fifth animator, which must then exist.
        IReadOnlyList<string>[] tricks =
            [IdleBreakTriggersStandard, IdleBreakTriggersBiped, IdleBreakTriggersShort, IdleBreakTriggersShoes];
        if (_tricks.Next(tricks, IndexLegs, IndexTail, Animators) is { } trigger)
            SetTrigger(trigger);
    }

    private void SetTrigger(string trigger)
    {
        // Every animator gets the same trigger, so that the separate pieces of the body move
        // together.
        foreach (var animator in Animators)
            animator.SetTrigger(trigger);
    }
}
