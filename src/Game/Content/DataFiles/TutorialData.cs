namespace Pelmora.Content.DataFiles;

/// <summary>The tutorials, and where they begin.</summary>
public sealed class TutorialData : DataFile
{
    public List<Tutorial> Tutorials = [];

    /// <summary>
    /// Steps that a child is led through once. The save remembers its id, so one that has shipped stays for good.
    /// </summary>
    public sealed class Tutorial : BaseData
    {
        /// <summary>What must be so before it runs; empty for nothing.</summary>
        public string PreReq = "";
        public string PreReqDataString = "";

        /// <summary>Of those that are due in a scene, the highest runs.</summary>
        public int Priority;

        /// <summary>It begins when this has loaded; empty for one that a thing in the world begins.</summary>
        public string Scene = "";
        public bool Enabled;

        /// <summary>They run behind the loading screen, so none may wait for that or for the menu of the world.</summary>
        public List<TutorialStep> PreLoadSteps = [];
        public List<TutorialStep> Steps = [];
    }

    /// <summary>An action, which says what its arguments mean, and a line that is spoken meanwhile.</summary>
    public sealed class TutorialStep
    {
        public string ActionType = "";
        public string StringData = "";
        public string SecondStringData = "";
        public string? ThirdStringData;
        public float FloatData;
        public bool BoolData;
        public Vector3 Vector3Data;

        /// <summary>Where alone a drag leads, if not a little to and fro.</summary>
        public Vector3 WayData;

        /// <summary>Touches reach the game during this step.</summary>
        public bool DontBlockInput;
        public bool UsePinch;
        [NamesSound(MayBeEmpty = true)] public string SoundName = "";

        /// <summary>A step with a line lasts at least these seconds.</summary>
        public float SoundLength;

        /// <summary>"Pink"; all else is said by the blue crayon.</summary>
        public string TutorialCharacter = "";
    }
}
