namespace Pelmora.Testing;

/// <summary>What a grown-up does at the gate.</summary>
public static class GrownUp
{
    extension(HeadlessGame game)
    {
        /// <summary>Taps digits on the gate's pad.</summary>
        public void TypeAtGate(string digits)
        {
            foreach (var digit in digits)
                game.Tap($"Key{digit}");
        }

        /// <summary>Passes the gate that is up, or closes it.</summary>
        public void AnswerGate(bool passes = true)
        {
            game.Step();
            if (passes)
                game.TypeAtGate("1980");
            else
                game.Tap("CloseGate");
            game.Until(() => !Managers.DialogManager.IsActiveUI(GrownUpGate.DialogName), 2);
            game.Step();
        }
    }
}
