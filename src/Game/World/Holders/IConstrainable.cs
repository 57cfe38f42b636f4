namespace Pelmora.World.Holders;

/// <summary>A pet or a toy that holders can take.</summary>
public interface IConstrainable
{
    Node SceneObject { get; }
    bool CurrentlyConstrainable { get; set; }
    bool CurrentlyConstrained { get; }

    /// <summary>Lets a holder carry it. The turn about z counts only when it is asked for.</summary>
    void SetConstrained(IConstrainer holder, Vector3 positionOffset, Vector3 rotationOffset, bool constrainZRotation);

    /// <summary>Leaves the holder, back to where it came from when it is reset.</summary>
    void ReleaseConstrained(bool reset, bool enableBehavior);

    ConstrainType ConstrainType { get; }

    /// <summary>For the use of the holder.</summary>
    Vector3? ConstrainVectorData { get; set; }
}
