/*
 * Holds the shapes for cohorts: a cohort has a list of rules, and a UserCohortDto ties one user to
 * one cohort by its id.
 */
namespace Pelmora.CloudClient.Experiments;

/// <summary>
/// The numbers follow the order of the names, from 0 to 4 for RandomChance. Add new names at the
/// end, or the later ones shift.
/// </summary>
public enum CohortExpressionType { UserStatComparison, CohortInclusion, CohortExclusion, CohortExclusionActiveOnly, RandomChance }

public enum CohortExpressionComparisonType { Equals, GreaterThan, GreaterThanOrEquals, LesserThan, LesserThanOrEquals, NotEquals }

public enum CohortAssignmentStatus { None, Assigned, Expired, Unassigned }

/// <summary>A set of users, chosen by rules.</summary>
public sealed class ApplicationCohortDto
{
    public int? Id { get; set; }
    public string? Name { get; set; }
    public DateTime? StartTime { get; set; }
    public DateTime? EndTime { get; set; }
    public object? Context { get; set; }
    public List<ApplicationCohortExpressionDto>? Expressions { get; set; }
}

/// <summary>One rule of a cohort.</summary>
public sealed class ApplicationCohortExpressionDto
{
    public int? Id { get; set; }
    public int? ApplicationCohortId { get; set; }
    /// <summary>
    /// Decides which nullable fields below matter. A rule for a stat above 10 uses
    /// UserStatComparison with GreaterThan, the stat's id and a NumberValue of 10.
    /// </summary>
    public CohortExpressionType Type { get; set; }
    public CohortExpressionComparisonType? ComparisonType { get; set; }
    public int? ApplicationUserStatId { get; set; }
    public double? RandomPercentage { get; set; }
    public long? NumberValue { get; set; }
    public string? TextValue { get; set; }
    public DateTime? DateTimeValue { get; set; }
    public int? ExcludedApplicationCohortId { get; set; }
}

/// <summary>A user's membership of a cohort.</summary>
public sealed class UserCohortDto
{
    public int Id { get; set; }
    public int UserId { get; set; }
    public int ApplicationCohortId { get; set; }
    /// <summary>
    /// Check this before treating the user as a member, because a record can also be Expired or
    /// Unassigned.
    /// </summary>
    public CohortAssignmentStatus Status { get; set; }
    public DateTime? AssignedAt { get; set; }
    public double? RandomValue { get; set; }
    public string? Name { get; set; }
    public object? Context { get; set; }
}
