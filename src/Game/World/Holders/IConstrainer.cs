namespace Pelmora.World.Holders;

/// <summary>A swing, a seat, a cloud: whatever takes pets or toys and carries them along.</summary>
public interface IConstrainer
{
    /// <summary>What is held moves with this node.</summary>
    Node SourceTransform { get; }

    /// <summary>Forgets somebody who has left.</summary>
    void ReleaseConstraint(IConstrainable constrainable);

    ConstrainType ConstrainType { get; }

    /// <summary>What is held also grows and shrinks with it.</summary>
    bool ConstrainScale { get; }

    /// <summary>Takes it, if there is room. False when it does not.</summary>
    bool TryConstrainObject(IConstrainable constrainable);
}

/// <summary>The holder of open space, in which things float.</summary>
public interface ISpaceFloatConstrainer : IConstrainer;
