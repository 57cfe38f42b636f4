namespace Pelmora.Pets.Accessories;

/// <summary>A location that keeps its own account of what its pet wears, and so takes things off itself.</summary>
public interface IWardrobe
{
    void RemoveAccessory(string accessoryId, bool playEffect);
}
