using Pelmora.Engine.Files;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>The game with nothing but its saves, in a folder that may have seen others before.</summary>
public sealed class SavingGame : HeadlessApp
{
    /// <param name="dataFolder">Kept afterwards; without one, the child plays for the first time.</param>
    /// <param name="cloud">Holds the copies of somebody who is signed in.</param>
    public SavingGame(string dataFolder = "", IHostedDatabase? cloud = null)
        : base(new AppSettings { DataFolder = dataFolder, Assemblies = [typeof(Managers).Assembly] })
    {
        IdleManagers.Use(App);
        Saves = new Node("SaveManager").Add<SaveManager>();
        if (cloud != null)
        {
            Managers.BackendManager.Hosted = new DatabaseOnly(cloud);
            Play(Managers.BackendManager.RunInitialization());
        }

        Play(Saves.RunInitialization());
    }

    public SaveManager Saves { get; }
    public PelmoraSaveFile Player => Saves.SaveFile!;

    /// <summary>Plays on until these steps are over.</summary>
    public void Play(IEnumerator<Step> steps)
    {
        var task = Saves.Run(steps);
        while (task.Running)
            Step();
    }

    public override void Step(int count = 1)
    {
        for (; count > 0; count--)
        {
            App.Step();
            SafeFile.WaitForAll();
        }
    }
}
