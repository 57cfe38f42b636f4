namespace Pelmora.World.Furniture;

/// <summary>The dialog that asks what is to hang on a canvas.</summary>
public interface ICanvasChoice
{
    WorldCanvas? Canvas { set; }
}
