namespace Pelmora.Activities.Pet.Dash;

/// <summary>A house of the street, which gets another wall and door each time it is built.</summary>
public sealed class House : Component
{
    public void SetSprites(Picture wall, Picture door) =>
        Node.FindAll<HousePart>().ForEach(part => part.SetSprite(part.Type == HousePart.PartType.Wall ? wall : door));
}

/// <summary>The sprite at its node is a wall or a door.</summary>
public sealed class HousePart : Component
{
    public enum PartType
    {
        Wall,
        Door,
    }

    public PartType Type { get; set; }

    public void SetSprite(Picture picture) => Node.Get<Sprite>().Picture = picture;
}
