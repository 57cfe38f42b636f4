namespace Pelmora.Activities.Learning;

/// <summary>How the crayon who watches a learning game takes an answer.</summary>
public static class CrayonReactions
{
    /// <param name="reaction">0 for a step on the way, 1 when the whole task is done</param>
    public static void PlayCharacterReaction(this Character crayon, bool isCorrect, int reaction = 0)
    {
        if (crayon.AnimationController.GetAnimator() is not { } animator)
            return;
        animator.SetInt("CorrectReaction", reaction);
        animator.SetTrigger(isCorrect ? "Correct" : "Incorrect");
    }
}
