namespace Pelmora.WorldProps.Habitats.Cave;

/// <summary>A shy yeti, who jumps out when he is tapped.</summary>
public sealed class CaveYeti : Touchable
{
    private bool _active;

    public required SkeletonUtil YetiSpine { get; set; }
    public Node? Container { get; set; }

    public override void Tap(Vector2 position, Vector3 hitPoint)
    {
        if (_active)
            return;

        this.PlayOwnSound("Cave_Yeti_2");
        Log.Message("You clicked on the yeti!");
        _active = true;
        YetiSpine.PlayAnimation("appear", loop: false, Hide);
    }

    /// <summary>Nothing to do: he peeks all the time that he is idle.</summary>
    public void YetiPeek() { }

    private void Hide()
    {
        Log.Message("Im going to dissapear now");
        _active = false;
        YetiSpine.PlayAnimation("idle", loop: true);
    }
}
