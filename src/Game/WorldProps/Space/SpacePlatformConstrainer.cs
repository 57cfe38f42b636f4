namespace Pelmora.WorldProps.Space;

/// <summary>The seat of a lift, which sets off as soon as somebody is on it.</summary>
public sealed class SpacePlatformConstrainer : Constrainer
{
    private SpacePlatform? _spacePlatform;

    public IConstrainable? ConstrainedObject { get; private set; }

    public void Initialize(SpacePlatform spacePlatform) => _spacePlatform = spacePlatform;

    public override void ReleaseConstraint(IConstrainable constrainable)
    {
        base.ReleaseConstraint(constrainable);
        ConstrainedObject = null;
        _spacePlatform?.OnConstrainableReleased();
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        base.OnConstrainObject(constrainable);
        ConstrainedObject = constrainable;
        _spacePlatform?.MovePlatform(-1);
    }
}
