namespace Pelmora.WorldProps.Soccer;

/// <summary>A soccer pitch. Pets that come onto it join a team, and run after the ball until they are taken off.</summary>
public sealed class SoccerPetInteractable : PetInteractable, ITriggerEnter, ITriggerExit
{
    /// <summary>Two players closer than this would stand in one another.</summary>
    private const float BodyWidth = 1.7f;
    private const float SecondsToMakeWay = 0.3f;

    private readonly List<Player> _teamLeft = [];
    private readonly List<Player> _teamRight = [];

    public required SoccerBallPetInteractable SoccerBall { get; set; }

    /// <summary>Outside it the ball is out of play.</summary>
    public required Collider BoundsCollider { get; set; }

    /// <summary>The one that the left team attacks.</summary>
    public required SoccerGoalPetInteractable LeftGoal { get; set; }
    public required SoccerGoalPetInteractable RightGoal { get; set; }
    public required SoccerLights Lights { get; set; }
    public required SoccerScoreboard ScoreBoard { get; set; }

    public void OnTriggerEnter(Collider other)
    {
        if (other.Find<PetDrag>() is { } drag)
            OnPetEnter(drag.Pet);
    }

    public void OnTriggerExit(Collider other)
    {
        if (other.Find<PetDrag>() is { } drag)
            OnPetLeave(drag.Pet);
    }

    public void OnPetEnter(Character pet)
    {
        if (IsPlaying(pet))
            return;
        var joinsLeft = _teamLeft.Count == _teamRight.Count ? Chance.Value > 0.5f : _teamLeft.Count < _teamRight.Count;
        (joinsLeft ? _teamLeft : _teamRight).Add(new(pet));
    }

    public void OnPetLeave(Character pet)
    {
        var team = IsInLeftTeam(pet) ? _teamLeft : _teamRight;
        if (PlaceOf(pet, team) is not (>= 0 and var place))
            return;
        team.RemoveAt(place);

        // One that has run over the line by itself would stand there for ever.
        pet.LetGo(this);
    }

    public bool IsInLeftTeam(Character pet) => PlaceOf(pet, _teamLeft) >= 0;
    public bool IsPlaying(Character pet) => IsInLeftTeam(pet) || PlaceOf(pet, _teamRight) >= 0;

    public void Score(bool isLeft)
    {
        ScoreBoard.PlayHere("Neighborhood_Scoreboard_Number");
        if (Chance.Value > 0.9f)
            this.PlayHere("Neighborhood_Kids_Cheer");
        ResetBall();
        Lights.Goal();
        if (isLeft)
            ScoreBoard.GoalLeft();
        else
            ScoreBoard.GoalRight();
    }

    public void ResetBall() => SoccerBall.Reset();

    protected override void Update()
    {
        if (!BoundsCollider.Bounds.Contains(SoccerBall.Node.Position))
            ResetBall();
        Coach(_teamLeft);
        Coach(_teamRight);
    }

    private static int PlaceOf(Character pet, List<Player> team)
    {
        var place = team.Count - 1;
        while (place >= 0 && team[place].Pet != pet)
            place--;
        return place;
    }

    private void Coach(List<Player> team)
    {
        team.RemoveAll(static player => !player.Pet.Exists());
        foreach (var player in team)
        {
            // Once it stands on the pitch, and again after a tickle.
            if (player.Pet.IsFree)
            {
                player.Pet.Hold(this, walks: true);
                player.SecondsUntilRun = 0;
            }

            player.SecondsUntilRun -= Clock.DeltaSeconds;
            if (!player.MakesWay && InTheWayOf(player.Pet) is { } ahead)
                MakeWay(player, ahead);
            if (player.SecondsUntilRun > 0)
                continue;
            player.MakesWay = false;
            player.SecondsUntilRun += Chance.Range(0.8f, 1.5f);
            player.Pet.SetDestination(SoccerBall.Node.Position);
        }
    }

    /// <summary>Another player close by that is nearer to the ball.</summary>
    private Character? InTheWayOf(Character pet) => FindAhead(pet, _teamLeft) ?? FindAhead(pet, _teamRight);

    private Character? FindAhead(Character pet, List<Player> team)
    {
        var (place, ball) = (pet.Node.Position, SoccerBall.Node.Position);
        foreach (var other in team)
        {
            if (other.Pet != pet && other.Pet.Exists() && Vector3.Distance(other.Pet.Node.Position, place) < BodyWidth
                && Vector3.Distance(other.Pet.Node.Position, ball) < Vector3.Distance(place, ball))
                return other.Pet;
        }

        return null;
    }

    private static void MakeWay(Player player, Character ahead)
    {
        var place = player.Pet.Node.Position;
        (player.MakesWay, player.SecondsUntilRun) = (true, SecondsToMakeWay);
        player.Pet.SetDestination(place + (place - ahead.Node.Position).Level.Direction * BodyWidth);
    }

    private sealed class Player(Character pet)
    {
        public Character Pet => pet;
        public float SecondsUntilRun { get; set; }

        /// <summary>To one that will be at the ball first.</summary>
        public bool MakesWay { get; set; }
    }
}
