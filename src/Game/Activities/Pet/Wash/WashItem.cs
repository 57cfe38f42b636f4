namespace Pelmora.Activities.Pet.Wash;

/// <summary>A tool of the tub room. The location hands it the drags that begin on it.</summary>
public abstract class WashItem : Component
{
    public required PetWashLocation Location { get; set; }

    public bool IsDragging { get; private set; }

    /// <summary>The pet asks for this tool now; only then does its work count.</summary>
    public bool IsAskedFor => Location.GetWashState() == State;

    protected abstract PetWashLocation.WashState State { get; }

    /// <summary>An override begins with this one, as does one of <see cref="DragEnd"/>.</summary>
    public virtual void DragStart() => IsDragging = true;
    public abstract void DragUpdate(Vector2 position);
    public virtual void DragEnd() => IsDragging = false;

    /// <summary>Forgets what was done to the last pet.</summary>
    protected abstract void OnReset();

    protected override void OnEnabled() => Listen(SignalType.PetWashReset, OnReset);

    /// <summary>Whether this is where the pet feels a tool.</summary>
    protected static bool IsInterestArea(Collider collider) => collider.Node.Tag == "InterestArea";
}

/// <summary>Lets its node breathe while a tool is asked for and nobody holds it.</summary>
public sealed class WashInvitation : Component
{
    public required WashItem Tool { get; set; }

    /// <summary>The answer to a tap, which moves no tool.</summary>
    public void Squeeze()
    {
        Node.LocalScale = new(1.35f, 0.65f, 1);
        Managers.SoundManager.PlaySound("General_ObjectPickUp");
    }

    protected override void Update() => Node.Breathe(Tool is { IsAskedFor: true, IsDragging: false }, 0.15f);
}
