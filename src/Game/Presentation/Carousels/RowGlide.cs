namespace Pelmora.Presentation.Carousels;

/// <summary>How a carousel goes on by itself until it rests on an item.</summary>
public sealed class RowGlide(InfiniteScroll scroll, RowChoice choice)
{
    private KivTween.Set? _slide;
    private KivTween.Set? _focusWait;

    /// <summary>The last step or the way to go. Its sign tells at which end slots go out.</summary>
    public float Velocity { get; set; }

    public bool IsUnderWay => _slide != null;

    public void Glide(float way, float seconds, EaseType ease, Action? end = null)
    {
        StopGliding();
        Velocity = way;
        _slide = scroll.Tween.UIMoveBy(scroll.Row, new(way, 0), seconds, ease, () =>
        {
            _slide = null;
            end?.Invoke();
        });
    }

    /// <summary>Holds the row where it is. What was to happen at the end of the glide happens now.</summary>
    public void StopGliding()
    {
        var (slide, focusWait) = (_slide, _focusWait);
        (_slide, _focusWait) = (null, null);
        slide?.ForceEnd();
        focusWait?.ForceEnd();
    }

    /// <summary>Lets the row glide on with the speed of the finger, in units a frame.</summary>
    public void SlideItems(float speed)
    {
        if (!scroll.Initialized)
            return;
        scroll.PutInOrder();
        var way = speed * (scroll.SelectCentered ? 12 : 16);
        if (!scroll.FreeDrag)
            // A row that was only caught, as by a tap while it comes in, keeps under the finger what lies there.
            way = way != 0 ? scroll.SnapToItem(way) : scroll.Middle is { } nearest ? -scroll.Offset(nearest) : 0;
        way = PastDivider(way);

        var seconds = scroll.SelectCentered
            ? Math.Clamp(MathF.Abs(speed) * 0.015f, 0.5f, 2)
            : Math.Clamp(MathF.Abs(speed) * 0.04f, 1, 4);
        Glide(way, seconds, scroll.SelectCentered ? EaseType.EaseOutCubic : EaseType.EaseOutExpo, choice.SelectMiddle);
        if (!scroll.OnlyFocusUponSettling)
            return;
        // After a long way the row crawls to its end, but it is plain earlier where that will be.
        var length = Math.Clamp((MathF.Abs(way) - scroll.HorzSpacing) / (4 * scroll.HorzSpacing), 0, 1);
        _focusWait = scroll.Tween.Wait(seconds * (0.3f + 0.5f * length), () =>
        {
            _focusWait = null;
            choice.FocusMiddle();
        });
    }

    /// <summary>Moves the row by whole items, to the right for more than none.</summary>
    public void GlideBy(int items)
    {
        scroll.PutInOrder();
        if (scroll.ScrollingIsEnabled && scroll.Middle is { } middle)
            Glide(PastDivider(items * scroll.HorzSpacing - scroll.Offset(middle)), 0.8f, EaseType.EaseOutCubic);
    }

    /// <summary>Lets the items rise from below, the middle one first.</summary>
    public void SlideIn()
    {
        const float Depth = 200;
        var anim = scroll.Tween.CreateSet("anim");
        anim.SetDelay(0.1f);
        for (var i = 0; i < scroll.Slots.Count; i++)
        {
            scroll.Slots[i].Box.Place -= new Vector2(0, Depth);
            var track = anim.AddTrack(i);
            track.AddWait(Math.Abs(i - scroll.Width / 2) * 0.06f);
            track.AddUIMoveBy(scroll.Slots[i].Node, new(0, Depth), 0.35f, EaseType.EaseOutBack);
        }

        if (anim.TrackCount > 0)
            anim.Play();
    }

    private float PastDivider(float way) =>
        !scroll.SettleOnCenterOfItem || !InfiniteScroll.IsDivider(scroll.ItemInMiddleAfter(way).Id) ? way
        : way < 0 ? way - scroll.HorzSpacing
        : way + scroll.HorzSpacing;
}
