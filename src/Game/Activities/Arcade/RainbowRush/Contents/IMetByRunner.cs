namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>Something on the slide. The runner tells the nearest one above a collider when it comes to that.</summary>
public interface IMetByRunner
{
    void OnRunnerEnter();
    void OnRunnerExit() { }
}
